/*
 * Starts the classification of a call and saves it at the end. The start waits for the settings,
 * stores the set that fits the call and may open the classification page; saving prepares the
 * disposition, clears the store and sends it. Calls can change during any wait, so call ids are
 * compared again before the store is touched. saveCutShort takes its data from the store and hands
 * it to the ordinary save.
 */
import { call, delay, put, select } from 'typed-redux-saga';
import { growingPause } from '#shared/values/growing-pause';
import {
  appLogger,
  type CallDirection,
  type Caller,
  CallMode,
  initialDisposition,
  prepareDisposition,
  requireSessionId,
  ServerInitiatedCallType,
} from '../../../model';
import {
  classificationActions as actions,
  aiClassificationAgentNotesActions,
  type DispositionToSave,
  selectCallState,
  selectClassification,
  selectClassificationCallId,
  selectClassificationSettingsForInteraction,
  selectFirstCaller,
  selectFirstCallId,
  selectFirstCallMode,
  selectFirstCallQueueId,
  selectServerInitiatedCallers,
  selectServerInitiatedDialoutInfo,
} from '../../../state';
import { openClassificationRoute } from '../../calls';
import { applyAutoFlagToSupervisor } from '../auto-flag';
import { saveClassification } from '../saving';
import { getClassification } from '../settings';
import { isRecentSummaryWanted } from './summary';

const logContext = 'Classification';
const longestPauseMs = 15_000;

/** Asks until the settings come, as long as the agent has this call. */
function* waitForSettings({ callId, queue: queueName }: Caller) {
  // The current call id is read afresh before each attempt, so the loop ends by itself once the
  // agent has another call or none.
  for (let attempt = 1; callId === (yield* select(selectFirstCallId)); attempt++) {
    try {
      return yield* getClassification({ queueId: yield* select(selectFirstCallQueueId), queueName });
    } catch {
      // Without a call id the loop's condition would hold for as long as there is no call, so one
      // failed attempt is enough.
      if (!callId) return undefined;
    }
    yield* delay(growingPause(attempt, longestPauseMs));
  }
  return undefined;
}

export function* startCallClassification(direction: CallDirection) {
  const caller = yield* select(selectFirstCaller);
  const { callId } = caller;
  // The call is announced again after a consultation, and its classification has begun already.
  if (callId && callId === (yield* select(selectClassificationCallId))) return;
  // A wrap-up that a supervisor or the timer has ended leaves its generated notes behind.
  yield* put(aiClassificationAgentNotesActions.reset());
  const settings = yield* waitForSettings(caller);
  // The call may have ended or changed while the settings were on their way; storing them now
  // would attach them to the wrong call.
  if (!settings || callId !== (yield* select(selectFirstCallId))) return;

  const { value: dialout } = yield* select(selectServerInitiatedDialoutInfo);
  // A callback is classified by the inbound settings whatever its direction: one dialled as
  // outbound still gets settings.inbound.
  const set = settings[dialout?.type === ServerInitiatedCallType.CallbackCall ? 'inbound' : direction];
  // A set without a mode counts as disabled. Its settings are stored all the same, but the
  // classification is not made active.
  const isEnabled = (set.mode ?? 'DISABLED') !== 'DISABLED';
  yield* put(actions.setClassificationEnabled(isEnabled));
  if (isEnabled) yield* put(actions.setClassificationActive({ isActive: true, callId }));
  yield* put(actions.setSettingsForCurrentInteraction(set));

  const isScheduled =
    (yield* select(selectServerInitiatedCallers))?.type === ServerInitiatedCallType.ScheduledOutboundCall;
  // A scheduled call brings tracking data, which fills the form in advance. isEditedByUser is
  // false because the agent has not entered anything yet.
  if (isEnabled && isScheduled && dialout) {
    const { notes, callerType, mainSubject, subSubject } = dialout.clientCallTrackingInfo ?? {};
    const dispositionData = { ...initialDisposition, notes, callerType, mainSubject, subSubject };
    yield* put(actions.updateCurrentDisposition({ dispositionData, isEditedByUser: false }));
  }
  // Settings that come late must not take the agent away from choosing a destination.
  const mode = yield* select(selectFirstCallMode);
  const isFree = mode === CallMode.Active || mode === CallMode.Ended;
  // When a recent summary is wanted the page is not opened, which leaves the agent on the current
  // one instead of moving past the summary in the call details.
  if (isFree && !(yield* select(isRecentSummaryWanted, direction))) yield* call(openClassificationRoute);
}

export function* saveDispositionData(
  closed: DispositionToSave & { callId: string; direction: CallDirection; isCutShort?: boolean },
) {
  const { callId, direction, isCutShort } = closed;
  appLogger.info({ logContext, message: `Submitting classification for call id ${callId}` });
  appLogger.debug({
    logContext,
    message: 'Submitting classification dispositionData',
    contents: closed.dispositionData,
  });
  // The settings are read from the store before clearDispositionData below, so the clearing cannot
  // affect what is saved.
  const dispositionData = applyAutoFlagToSupervisor(
    prepareDisposition(closed.dispositionData, closed.callerTypes),
    yield* select(selectClassificationSettingsForInteraction),
  );
  // Cleared before the request, so the next call does not find this data while the save is still
  // running.
  yield* put(actions.clearDispositionData());

  const sessionId = requireSessionId();
  // The call's direction serves as the channel. A falsy result puts no success action.
  if (yield* saveClassification({ channel: direction, id: callId, sessionId, dispositionData, isCutShort })) {
    yield* put(actions.saveDispositionSucceeded());
    appLogger.info({ logContext, message: `Submitted classification for call id ${callId}` });
  }
}

export function* saveCutShort() {
  const { isEdited, isActive, currentDisposition, settingsForCurrentInteraction } = yield* select(selectClassification);
  const { caller, direction } = (yield* select(selectCallState)).firstCall;
  const { callId } = caller;
  // Nothing is saved unless the agent has edited something and the classification belongs to the
  // current first call; data left from another call must not go out under this id.
  if (!isEdited || !callId || callId !== isActive.callId || !direction) return;
  const { callerTypes } = settingsForCurrentInteraction ?? {};
  yield* saveDispositionData({ callId, direction, dispositionData: currentDisposition, callerTypes, isCutShort: true });
}
