import type { Action } from '@reduxjs/toolkit';
import { initialRootState, type RootState, rootReducer } from '../state';

/** What the reducers alone make of some actions. */
export function stateAfter(...actions: Action[]): RootState {
  return actions.reduce(rootReducer, initialRootState);
}
