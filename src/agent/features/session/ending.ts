import { createAction, type PayloadAction } from '@reduxjs/toolkit';
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { buildSessionHeaders, ChatSessionApi, type HeaderRecord, PhoneSessionApi, SignalRManager } from '../../backend';
import { hostInteropBridge } from '../../host';
import { appLogger, getSessionId, removeCookie, sessionCookieNames, setTelemetryClient } from '../../model';
import {
  getStore,
  type RootState,
  registrationActions,
  selectAgentInfo,
  selectAppMode,
  selectChats,
  selectIsUnregistering,
  setStore,
  soapSessionActions,
} from '../../state';
import { clearSessionCookies } from './session-cookies';

/** The root worker ends every other worker when it hears this. */
export const sessionCleared = createAction('session/cleared');

const logContext = 'Authentication';
const unregisterPatienceMs = 3000;

let ending: Promise<void> = Promise.resolve();

/** The headers travel with the action: when a worker asked for the end, this one runs after the cookies are gone. */
export function* unregisterPhone({ payload, meta }: PayloadAction<{ sessionId: string }> & { meta?: HeaderRecord }) {
  try {
    yield* call(PhoneSessionApi.deleteSessionId, payload, meta);
    yield* put(registrationActions.setUnregisterSucceeded());
    appLogger.info({ logContext, message: 'Phone unregistered' });
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in unregisterPhone', contents: error });
    yield* put(registrationActions.setUnregisterFailed());
  }
  appLogger.info({ logContext, message: 'Setting session status to inactive' });
  yield* put(soapSessionActions.setSoapSessionStatus({ hasSession: false }));
}

export function* waitForUnregistration() {
  if (yield* select(selectIsUnregistering))
    yield* race([take(soapSessionActions.setSoapSessionStatus), delay(unregisterPatienceMs)]);
}

function endChats(state: RootState, sessionId: string): void {
  for (const { chatContent } of selectChats(state)) {
    ChatSessionApi.endChatSession(chatContent.id, sessionId, selectAgentInfo(state).name, true).catch((error) => {
      appLogger.error({ logContext: 'Chat Management', message: 'Failed to clear chats', contents: error });
    });
  }
}

/**
 * Ends the session, the hub connection and the workers. It resolves when the backend has answered, or is taking too
 * long; start the next session only then. A second call waits for the first.
 */
export function clearSession(): Promise<void> {
  const store = getStore();
  const sessionId = getSessionId();
  if (store && sessionId) {
    store.dispatch(registrationActions.unregisterAnnounced());
    endChats(store.getState(), sessionId);
    store.dispatch({ ...registrationActions.setUnregisterRequested({ sessionId }), meta: buildSessionHeaders() });
  }
  SignalRManager.cleanUp();
  if (!store) return ending;

  const mode = selectAppMode(store.getState());
  if (mode) clearSessionCookies();
  if (mode === 'sso') removeCookie(sessionCookieNames.sid);
  setTelemetryClient(undefined);
  setStore(undefined);
  store.dispatch(sessionCleared());
  ending = store.workersEnded.then(() => {
    if (!getStore()) hostInteropBridge.release();
  });
  return ending;
}
