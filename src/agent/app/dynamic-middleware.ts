import type { Middleware } from '@reduxjs/toolkit';
import type { RootState } from '../state';

type AppMiddleware = Middleware<object, RootState>;

const middlewares: AppMiddleware[] = [];

/** Lets an embedder hear or stop the actions of every store. Gives the function that ends that. */
export function addDynamicMiddleware(middleware: AppMiddleware): () => void {
  middlewares.push(middleware);
  return () => {
    const index = middlewares.indexOf(middleware);
    if (index >= 0) middlewares.splice(index, 1);
  };
}

/** Whatever a middleware passes on, the dispatched action is the one that goes on. */
export const dynamicMiddlewareChain: AppMiddleware = (store) => (next) => (action) => {
  let position = 0;
  function proceed(): void {
    const middleware = middlewares[position++];
    if (middleware) middleware(store)(proceed)(action);
    else next(action);
  }
  proceed();
};
