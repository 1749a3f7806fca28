/*
 * Keeps the backend's session alive and records in the store whether it still exists. The SignalR
 * manager's timer calls keepAlivePing, which goes on to checkSession unless the last status change
 * is recent. A failed backend call is caught and logged here, so callers learn the outcome from
 * the store and not from a rejection.
 */
import { heartbeatActivity } from '#shared/contact-center/agent-state';
import { sessionEndpoints } from '#shared/contact-center/session';
import { appLogger, endsSession, getSessionId, isVersionAtLeast } from '../model';
import {
  getStore,
  type RootState,
  selectCurrentStatus,
  selectPreviousStatusChange,
  soapSessionActions,
} from '../state';
import { AgentActivityApi } from './agent-activity-api';
import { callBackend } from './call-backend';
import { ErrorResponse } from './error-response';

const minTimeBetweenKeepAlive = 30_000;
const firstVersionWithHeartbeat = '8.5.8.0';

/**
 * A change 20 seconds ago needs no ping, one 45 seconds ago does; exactly 30 seconds still counts
 * as recent.
 */
function keepAliveNeeded(state: RootState): boolean {
  const elapsed = Date.now() - selectPreviousStatusChange(state);
  // The clock may have been set back.
  return elapsed > minTimeBetweenKeepAlive || elapsed < 0;
}

/** A plain 403 comes from a proxy that no longer knows the session. */
function saysSessionIsOver(error: unknown): boolean {
  return endsSession(error) || (error instanceof ErrorResponse && error.status === 403 && !error.code);
}

export async function keepAlivePing(backendVersion: string | undefined): Promise<void> {
  const store = getStore();
  if (store && keepAliveNeeded(store.getState())) await checkSession(backendVersion);
}

/** Keeps the session alive, and notices when it is over. */
export async function checkSession(backendVersion: string | undefined): Promise<void> {
  const store = getStore();
  const sessionId = getSessionId();
  if (!store || !sessionId) return;
  try {
    if (isVersionAtLeast(backendVersion, firstVersionWithHeartbeat)) {
      // The heartbeat repeats the status the store holds at this moment, so it reports no change.
      const { status: agentStatus, availability: agentAvailability } = selectCurrentStatus(store.getState());
      await AgentActivityApi.set({ sessionId, agentStatus, agentAvailability, activity: heartbeatActivity });
    } else {
      await callBackend(sessionEndpoints.keepAlive, { sessionId }, { body: { args: { sessionId } } });
    }
    // Reached only when the awaited call did not throw.
    store.dispatch(soapSessionActions.setSoapSessionStatus({ hasSession: true }));
  } catch (error) {
    appLogger.error({
      logContext: 'SignalR',
      message: `Error keeping the SOAP channel alive, backendVersion: ${backendVersion}: ${error}`,
    });
    // Other failures, such as a timeout, leave the stored session status as it was, so a short
    // network fault does not end the session for the app.
    if (saysSessionIsOver(error))
      store.dispatch(soapSessionActions.setSoapSessionStatus({ hasSession: false, sessionExpired: true }));
  }
}
