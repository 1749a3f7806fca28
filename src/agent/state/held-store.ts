import type { Store } from '@reduxjs/toolkit';
import type { RootState } from './root';

export type AppStore = Store<RootState> & { workersEnded: Promise<unknown> };

let heldStore: AppStore | undefined;
let expiredStore: AppStore | undefined;

export function setStore(store: AppStore | undefined): void {
  heldStore = store;
}

/** For code that runs outside views and workers. After the session's end there is none. */
export function getStore(): AppStore | undefined {
  return heldStore;
}

export function keepExpiredStore(): void {
  expiredStore = heldStore;
}

/** Of the latest session that expired, with what the agent was writing then. */
export function getExpiredStore(): AppStore | undefined {
  return expiredStore;
}
