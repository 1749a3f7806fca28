import type { Store } from '@reduxjs/toolkit';
import type { RootState } from './root';

export type AppStore = Store<RootState> & { workersEnded: Promise<unknown> };

let heldStore: AppStore | undefined;

export function setStore(store: AppStore | undefined): void {
  heldStore = store;
}

/** For code that runs outside views and workers. After the session's end there is none. */
export function getStore(): AppStore | undefined {
  return heldStore;
}
