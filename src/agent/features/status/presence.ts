/*
 * Compares the agent's status with the presence that the host reports, and traces both while
 * callers wait long. A status change leads to a delayed question to the host; its answer comes
 * back as a separate action, which starts the comparison. A mismatch is logged and nothing more:
 * neither side is corrected here.
 */
import type { PayloadAction } from '@reduxjs/toolkit';
import { delay, put, select } from 'typed-redux-saga';
import { hostInteropBridge } from '../../host';
import { type AgentStatus, appLogger, statusAvailabilityMap, traceToAppInsights } from '../../model';
import {
  callDestinationsActions,
  type QueueRow,
  selectCurrentStatus,
  selectFirstCallMode,
  selectIsMirrowMode,
  selectMirrowPresence,
} from '../../state';

const presenceDelayMs = 5000;
const tracedWaitSeconds = 30;

/**
 * These presences fit every status, but the availability must still match the status.
 */
const alwaysAgreeing = ['screenSharing', 'inMeeting', 'onPhone'];
const busy = ['agent_busy'];

const presenceCompatibility: Record<AgentStatus, string[]> = {
  Available: ['agent_available', 'agent_oncall'],
  AcceptInternalCalls: ['agent_available'],
  BusyOnCall: ['agent_oncall'],
  BusyDialingOut: ['agent_oncall'],
  BusyChatting: busy,
  BusyWrappingUp: busy,
  BusyOnBreak: busy,
  NotAvailable: busy,
  NotSet: busy,
  BusyOnEmail: busy,
  BusyAfterCallWork: busy,
  BusyOther: busy,
};

export function* queryHostPresence() {
  // A newer status restarts this wait, so a quick series of changes leads to one question, about
  // the last of them.
  yield* delay(presenceDelayMs);
  try {
    hostInteropBridge.getMirrowStatus();
  } catch (error) {
    appLogger.error({
      logContext: 'Mirrow Web Communications Channel',
      message: 'Error in getMirrowStatus',
      contents: error,
    });
    yield* put(callDestinationsActions.setMirrowContactsFailed());
  }
}

export function* checkPresence({ payload: presence }: PayloadAction<string>) {
  const { status, availability } = yield* select(selectCurrentStatus);
  const agrees = alwaysAgreeing.includes(presence) || presenceCompatibility[status].includes(presence);
  // Both tests must pass. BusyOnBreak with agent_oncall is logged even if the availability is
  // right, since busy holds agent_busy alone.
  if (agrees && statusAvailabilityMap[status] === availability) return;
  const sides = `(ccaStatus: ${status}, availability: ${availability}, mirrowPresence: ${presence})`;
  appLogger.error({ logContext: 'Agent Status', message: `Incompatible cca status\n${' '.repeat(12)}${sides}` });
}

export function* tracePresence({ payload: queues }: PayloadAction<QueueRow[]>) {
  if (!(yield* select(selectIsMirrowMode)) || (yield* select(selectFirstCallMode))) return;
  // One queue is enough: waits of 5 and 30 seconds are traced, 5 and 29 are not.
  if (!queues.some(({ waitTime }) => waitTime >= tracedWaitSeconds)) return;
  const ccaAvailability = yield* select(selectCurrentStatus);
  traceToAppInsights('Presence sync', { ccaAvailability, mirrowPresence: yield* select(selectMirrowPresence), queues });
}
