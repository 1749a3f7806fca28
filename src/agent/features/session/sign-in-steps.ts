/*
 * Closing steps that sign-in sagas share: one copies a new session into the store, the other
 * records a failed sign-in.
 */
import type { Action } from '@reduxjs/toolkit';
import { put } from 'typed-redux-saga';
import { appLogger, type SessionDetails } from '../../model';
import { agentInfoActions, agentStatusActions, backendActions, toAgentStatusPayload } from '../../state';

/** The limits come first, so that a timed status starts its timer with them. */
export function* applySession({ session, agentStatus, agentInfo }: SessionDetails) {
  const { forceToAvailable, wrapUpTime, notSetTime } = session;
  yield* put(agentStatusActions.setStatusSettings({ forceToAvailable, wrapUpTime, notSetTime }));
  yield* put(agentStatusActions.setAgentStatus(toAgentStatusPayload(agentStatus)));
  yield* put(agentInfoActions.setAgentInfo(agentInfo));
}

/**
 * The caller supplies the failure action of its own sign-in method. It goes out before the backend
 * is marked as down, so that state is already set when the down status arrives.
 */
export function* failSignIn(message: string, error: unknown, failure: Action) {
  appLogger.error({ logContext: 'Authentication', message, contents: error });
  yield* put(failure);
  yield* put(backendActions.setStatus({ isDown: true }));
}
