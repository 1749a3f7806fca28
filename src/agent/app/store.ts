import { configureStore, type Middleware, Tuple } from '@reduxjs/toolkit';
import createSagaMiddleware, { type Task } from 'redux-saga';
import { newGuid } from '#shared/values/new-guid';
import { isDevelopmentOrigin, pageGlobals } from '../model';
import { type AppStore, type RootState, rootReducer } from '../state';
import { dynamicMiddlewareChain } from './dynamic-middleware';
import { rootSaga } from './root-worker';

const actionCaptureLogger: Middleware = (store) => (next) => (action) => {
  pageGlobals.lastAction = action;
  pageGlobals.previousState = store.getState();
  return next(action);
};

/** A store serves one session: `clearSession` ends its workers. */
export function createAppStore(preloadedState: Partial<RootState>): { store: AppStore; saga: Task } {
  const isDevelopment = isDevelopmentOrigin();
  const workers = createSagaMiddleware();
  const plainStore = configureStore({
    reducer: rootReducer,
    preloadedState,
    // Not the toolkit's own checks: the state holds functions and files.
    middleware: () => new Tuple(...(isDevelopment ? [actionCaptureLogger] : []), dynamicMiddlewareChain, workers),
    devTools: isDevelopment && { trace: true },
  });
  const saga = workers.run(rootSaga);
  const store = Object.assign(plainStore, { workersEnded: saga.toPromise() });
  if (isDevelopment) Object.assign(pageGlobals, { sessionUuid: newGuid(), store });
  return { store, saga };
}
