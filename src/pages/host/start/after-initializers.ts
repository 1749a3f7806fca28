import {
  ApplicationInitStatus,
  EnvironmentInjector,
  type EnvironmentProviders,
  ErrorHandler,
  inject,
  provideEnvironmentInitializer,
  runInInjectionContext,
} from '@angular/core';
import { showStartFailure } from './start-failure';

/**
 * Runs steps once the application initialisers are done, at this provider's place among the other such hooks.
 * A step that throws ends its own hook only. Steps may inject; none is waited for.
 */
export function afterInitializers(steps: () => void): EnvironmentProviders {
  return provideEnvironmentInitializer(() => {
    // The bootstrap itself reports a failed initialiser.
    inject(ApplicationInitStatus).donePromise.then(guarded(steps), () => {});
  });
}

/** Runs steps in a later turn of the event loop, when the root component is there. No screen can open without them. */
export function inLaterTurn(steps: () => void): void {
  setTimeout(guarded(steps, showStartFailure));
}

/** Runs a step that the window can do without: its failure, also a later one, ends no other step. */
export function dispensable(step: () => unknown): void {
  const errorHandler = inject(ErrorHandler);
  (async () => step())().catch((error) => errorHandler.handleError(error));
}

function guarded(steps: () => void, onFailure?: () => void): () => void {
  const injector = inject(EnvironmentInjector);
  return () => {
    try {
      runInInjectionContext(injector, steps);
    } catch (error) {
      injector.get(ErrorHandler).handleError(error);
      onFailure?.();
    }
  };
}
