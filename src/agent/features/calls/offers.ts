/*
 * Answers the backend when it offers a transferred call, a dialout or a callback that the server
 * starts. Each handler works out a code from the session and the agent's state, puts an accepted
 * call into the store and then acknowledges with that code. The code has to come first, because
 * storing the call changes the state by which it is judged. After a 'Success',
 * acknowledgeServerCall also asks for the confirmation that the ringing saga looks after.
 */
import type { CallOffer, Dialout, ServerInitiatedDialout } from '#shared/contact-center/call-events';
import type { AcknowledgementCode } from '#shared/contact-center/hubs';
import type { HubContext } from '../../backend';
import {
  AgentAvailability,
  AgentStatus,
  appLogger,
  type CallDirection,
  equalsIgnoreCase,
  INCOMING_MODES,
} from '../../model';
import {
  callStateActions as actions,
  type RootState,
  selectCallState,
  selectCurrentAvailability,
  selectCurrentStatusName,
  selectFirstCallMode,
  selectHasAgentEndedCall,
  selectIsMirrowMode,
} from '../../state';
import { callLog } from './call-log';
import { openCrmPage } from './screen-pop';

/** It comes to the same agent again. */
function forgetFormerEnd({ store }: HubContext, callId: string): void {
  // If the id stayed, pickUp would take the answered call for one that the agent has ended, and
  // would clean it up.
  if (selectCallState(store.getState()).endedCallId !== callId) return;
  callLog.info('cleanUp endedCallId because of call transferred to the same agent');
  store.dispatch(actions.setEndedCallId(undefined));
}

/**
 * The session is checked first, then the availability, then the line. With caller 'A' stored and
 * no mode or an incoming one, a repeated offer of 'A' gives 'Success', while an offer of 'B' gives
 * 'AgentNotReady', since a stored caller means that the line is not free.
 */
function answerToOffer(
  { store, sessionId }: HubContext,
  { SessionId, callId }: { SessionId?: string; callId?: string },
): AcknowledgementCode {
  if (!equalsIgnoreCase(SessionId, sessionId)) return 'SessionIsInvalid';
  const { mode, caller } = selectCallState(store.getState()).firstCall;
  const takesCalls = selectCurrentAvailability(store.getState()) !== AgentAvailability.NotAvailable;
  const isFree = !mode && !caller.callId;
  // A call whose acknowledgement was lost is offered again.
  const isRinging = caller.callId === callId && (!mode || INCOMING_MODES.includes(mode));
  return takesCalls && (isFree || isRinging) ? 'Success' : 'AgentNotReady';
}

/**
 * The agent must still be dialling out when the message comes. A status that has changed since the
 * request leads to 'AgentNotReady'.
 */
function answerToDialout({ store, sessionId }: HubContext, namedSession?: string): AcknowledgementCode {
  if (!equalsIgnoreCase(namedSession, sessionId)) return 'SessionIsInvalid';
  return selectCurrentStatusName(store.getState()) === AgentStatus.BusyDialingOut ? 'Success' : 'AgentNotReady';
}

/** One whose acknowledgement was lost still rings, unless the agent has declined it meanwhile. */
const isNewOffer = (state: RootState) => !selectFirstCallMode(state) || selectHasAgentEndedCall(state);

/**
 * What the three kinds of offer come down to once they are judged. The failureText goes only to
 * the log, and isRecorded counts only together with 'Success'.
 */
interface ServerCall {
  code: AcknowledgementCode;
  failureText: string;
  direction: CallDirection;
  isRecorded?: boolean;
}

async function acknowledgeServerCall({ store, done }: HubContext, call: ServerCall): Promise<void> {
  const { code, failureText, direction, isRecorded } = call;
  try {
    // Awaited, so that the recording and the confirmation start only after the attempt to answer
    // is over. The code is sent for a refusal too.
    await done({ ErrorCode: code, Message: code });
  } catch (error) {
    appLogger.error({ logContext: 'SignalR', message: `${failureText}, error: ${error}` });
    // Outside mirrow mode a lost acknowledgement ends the offer here. In mirrow mode it is only
    // logged and an accepted call goes on, since the flag that mirrowCallExistsCheck polls can
    // still confirm it.
    if (!selectIsMirrowMode(store.getState())) return void store.dispatch(actions.callAcknowledgementFailed(direction));
  }
  if (code !== 'Success') return;
  if (isRecorded) store.dispatch(actions.recordByDefault());
  store.dispatch(actions.mirrowCallConfirmationRequested(direction));
}

export function beginCallTransfer(context: HubContext, offer: CallOffer) {
  const { dispatch, getState } = context.store;
  const { CallId: callId, CallerId: name, ExtraInfo: extraInfo, AgentAssistInfo: assist, RequestId } = offer;
  callLog.info(`[beginCallTransfer] Incoming call with id ${callId} from ${offer.PhoneNumber} - ${name}`);
  forgetFormerEnd(context, callId);

  // Read before setIncomingCall fills the line. A call that still rings and is offered again gets
  // 'Success' but is not new, so its CRM page isn't opened twice and the stored caller stays as it
  // is.
  const isNew = isNewOffer(getState());
  const code = answerToOffer(context, { SessionId: offer.SessionId, callId });
  const direction = offer.IsInboundCall ? 'inbound' : 'outbound';
  callLog.debug('[beginCallTransfer] Can accept call', { RequestId, message: code });
  if (code === 'Success' && isNew) {
    dispatch(
      actions.setAgentAssistInfo({
        isEnabled: !!assist?.IsEnabled,
        insightsEnabled: !!assist?.InsightsEnabled,
        botId: assist?.BotId || '',
      }),
    );
    if (extraInfo) openCrmPage(extraInfo);
    // Null becomes undefined here, but an empty string is kept.
    const party = { name: name ?? undefined, number: offer.ANI ?? undefined };
    const caller = { ...party, queue: offer.ServiceType, dnis: offer.DNIS, callId, extraInfo };
    dispatch(actions.setIncomingCall({ caller, direction }));
  }
  const failureText = "Can't acknowledge inbound call";
  return acknowledgeServerCall(context, { code, failureText, direction, isRecorded: offer.RecordConversation });
}

export function beginDialout(context: HubContext, dialout: Dialout) {
  const { RequestId, Number: number, AudioRecEnabled: isRecorded } = dialout;
  callLog.info('[beginDialout] SignalR for outbound call', dialout);
  const code = answerToDialout(context, dialout.SessionId);
  callLog.debug('[beginOutboundCall] Can accept call', { RequestId, canStartOutboundCall: code });
  if (code === 'Success') {
    // A dialout brings no assist info of its own, so that of a former call would otherwise stay.
    // The RequestId then serves as the id of the call, as it does in makeOutboundCall.
    context.store.dispatch(actions.cleanAgentAssistInfo());
    context.store.dispatch(actions.setOutboundCallInitiated({ number, callId: RequestId }));
  }
  const failureText = "Can't acknowledge outbound call";
  return acknowledgeServerCall(context, { code, failureText, direction: 'outbound', isRecorded });
}

export function beginServerInitiatedDialout(context: HubContext, dialout: ServerInitiatedDialout) {
  const { RequestId, QueueName, QueueId, AudioRecEnabled: isRecorded } = dialout;
  const { CallingNameLegA: name, CallingNumberLegA: number } = dialout;
  callLog.info('[beginServerInitiatedDialout] SignalR for callback', dialout);
  forgetFormerEnd(context, RequestId);
  const isNew = isNewOffer(context.store.getState());
  const code = answerToOffer(context, { SessionId: dialout.SessionId, callId: RequestId });
  callLog.debug('[beginServerInitiatedOutboundCall] Can accept call', { RequestId, message: code });
  if (code === 'Success' && isNew) {
    // Both parties share the id and the queue, and an empty queue name becomes undefined. The
    // origin is leg A, and the destination is the number to be dialled.
    const call = { callId: RequestId, queue: QueueName || undefined };
    context.store.dispatch(actions.cleanAgentAssistInfo());
    context.store.dispatch(
      actions.setIncomingServerInitiatedOutboundCall({
        origin: { ...call, name: name ?? undefined, number: number ?? undefined },
        destination: { ...call, number: dialout.Number },
        queueId: QueueId ? String(QueueId) : undefined,
      }),
    );
  }
  const failureText = "Can't acknowledge server initiated outbound call";
  return acknowledgeServerCall(context, { code, failureText, direction: 'outbound', isRecorded });
}
