/*
 * Keeps the host informed about the backend session and handles its expiry. Two ways lead to
 * expireSoapSession: a status that says the session expired, and an error that ends the session.
 */
import { createAction } from '@reduxjs/toolkit';
import { put, select } from 'typed-redux-saga';
import { hostInteropBridge } from '../../host';
import { appLogger, endsSession } from '../../model';
import { selectIsPhoneRegistered, soapSessionActions } from '../../state';

export const sessionExpired = createAction('session/expired');

/** In the page's session storage: when the session expired, in milliseconds since the epoch. */
export const expiryMarkKey = 'soapSessionExpired';

function* expireSoapSession() {
  yield* put(sessionExpired());
  // The mark is written before the host is told to leave, so it is in place when the page goes.
  sessionStorage.setItem(expiryMarkKey, String(Date.now()));
  hostInteropBridge.sendHasSoapSessionExpired(true);
  hostInteropBridge.leave();
}

export function* announceSession() {
  yield* put(soapSessionActions.setSoapSessionStatus({ hasSession: true }));
}

export function* setSoapSoapSessionStatus({ payload }: ReturnType<typeof soapSessionActions.setSoapSessionStatus>) {
  try {
    hostInteropBridge.sendHasSoapSession(payload.hasSession);
    // The host hears the status in either case, but an expiry counts only while the phone is
    // registered. The error path below has no such condition.
    if (payload.sessionExpired && (yield* select(selectIsPhoneRegistered))) yield* expireSoapSession();
  } catch (error) {
    appLogger.error({ logContext: 'Authentication', message: 'Error in setSoapSoapSessionStatus', contents: error });
  }
}

export function* checkSoapSessionError({ payload }: ReturnType<typeof soapSessionActions.setSoapSessionError>) {
  if (endsSession(payload.sessionError)) yield* expireSoapSession();
}
