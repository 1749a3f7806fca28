import type { Action } from '@reduxjs/toolkit';
import { call, delay, fork, takeEvery, takeLatest, takeLeading } from 'typed-redux-saga';
import { appLogger } from '../model';

/** Started once by the root worker, and ended with the session. */
export type Watcher = () => Generator;

export type ActionCreator = { type: string } & ((...values: never[]) => Action);

/** A failure that reached the root would end every watcher. */
function* runGuarded(name: string, work: () => unknown): Generator {
  try {
    yield* call(work);
  } catch (error) {
    appLogger.error({ logContext: 'Error Handling', message: `Error in the worker of ${name}`, contents: error });
  }
}

const watching =
  (takeActions: typeof takeEvery) =>
  <On extends ActionCreator>(on: On | On[], worker: (action: ReturnType<On>) => unknown): Watcher =>
    function* () {
      const types = ([on].flat() as On[]).map(({ type }) => type);
      yield* takeActions(types, (action: Action) => runGuarded(action.type, () => worker(action as ReturnType<On>)));
    };

/** A new worker for each action, beside those that still run. */
export const every = watching(takeEvery);

/** A new action cancels the worker that still runs. */
export const latest = watching(takeLatest);

const retryMs = 5000;

/** What is loaded once at sign-in would otherwise be missing for the whole session. */
export const loadAgainAfter = (failed: ActionCreator, load: () => Generator): Watcher =>
  latest(failed, function* () {
    yield* delay(retryMs);
    yield* call(load);
  });

/** An action that comes while a worker runs is dropped. */
export const leading = watching(takeLeading);

/** For a worker that takes its actions itself. */
export const always = (worker: () => Generator): Watcher =>
  function* () {
    yield* fork(runGuarded, worker.name, worker);
  };

export function* runWatchers(watchers: readonly Watcher[]): Generator {
  for (const watcher of watchers) yield* fork(watcher);
}
