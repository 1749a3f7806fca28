import { ApplicationInitStatus, Injector, inject, type Type } from '@angular/core';

/** For the constructor of a provider module: plugins start in the order in which the host imports these modules. */
export function startAfterInitializers(plugin: Type<{ start(): void }>): void {
  const injector = inject(Injector);
  inject(ApplicationInitStatus).donePromise.then(
    () => injector.get(plugin).start(),
    // The host reports a failed initialiser; once is enough.
    () => {},
  );
}
