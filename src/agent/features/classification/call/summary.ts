/*
 * Fetches the summary of the caller's latest call in two requests, first the list of calls and
 * then the summary of its last entry. Progress, results and failure go to the store as actions,
 * where the summary card reads them. The test of whether a summary is wanted stands apart because
 * startCallClassification uses it too.
 */
import { call, put, select } from 'typed-redux-saga';
import { TranscriptsApi } from '../../../backend';
import {
  appLogger,
  BackendErrorCode,
  type CallDirection,
  requireSessionId,
  ServerInitiatedCallType,
} from '../../../model';
import {
  callSummaryActions as actions,
  type RootState,
  selectFirstCallId,
  selectFirstCallQueueName,
  selectIsSummarizationEnabled,
  selectServerInitiatedDialoutInfo,
} from '../../../state';

export function isRecentSummaryWanted(state: RootState, direction: CallDirection): boolean {
  // The queue name can mark a call as outbound even when the direction says inbound.
  const isOutbound = direction === 'outbound' || selectFirstCallQueueName(state) === 'Outbound call';
  return Boolean(selectIsSummarizationEnabled(state)) && !isOutbound;
}

/** What this caller's last call was about. */
export function* getRecentCallSummary(direction: CallDirection) {
  if (!(yield* select(isRecentSummaryWanted, direction))) return;
  const type = (yield* select(selectServerInitiatedDialoutInfo)).value?.type;
  // These calls go out from our side, so no summary is fetched even if the direction passed the
  // test above.
  if (type === ServerInitiatedCallType.CallbackCall || type === ServerInitiatedCallType.ScheduledOutboundCall) return;
  try {
    const sessionId = requireSessionId();
    const callId = (yield* select(selectFirstCallId)) ?? '';
    yield* put(actions.setRecentCallSummaryRequested());
    const { callsWithSummary } = yield* call(
      TranscriptsApi.getRecentCallsWithTranscriptSummaries,
      sessionId,
      callId,
      direction,
    );
    // Only the last entry counts. If it has no summary, an empty list is stored, which shows the
    // "no previous summaries" message even though earlier calls may have one.
    const last = callsWithSummary.at(-1);
    yield* put(actions.setCallsWithSummarySucceeded(last?.isSummaryAvailable ? callsWithSummary : []));
    if (!last?.isSummaryAvailable) return;

    const summary = yield* call(TranscriptsApi.getTranscriptSummary, sessionId, last.transcriptionId);
    // The error code comes in an ordinary answer, so it is thrown here to share the failure path
    // below.
    if (summary.errorCode !== BackendErrorCode.SUCCESS)
      throw new Error(`Error getting transcript with error code: ${summary.errorCode}`);
    // Fields of the summary win over those of the list entry where both have the same name.
    yield* put(actions.setCallSummarySucceeded({ ...last, ...summary }));
  } catch (error) {
    appLogger.error({ logContext: 'Recent Call Summary', message: 'Error in getRecentCallSummary', contents: error });
    yield* put(actions.setCallSummaryFailed());
  }
}
