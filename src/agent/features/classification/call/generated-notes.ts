/*
 * Requests AI notes for a call and takes in the result that the hub delivers separately. The hub
 * handler puts each result into the store as an action, handleGeneratedNotes checks that it
 * belongs to the awaited interaction, and the outcome is put as success or error.
 * requestGeneratedNotes listens for those same outcomes, so the two sagas meet only through
 * actions and the loading flag.
 */
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import type { TranscriptionSummaryEvent } from '#shared/contact-center/transcripts';
import { ErrorResponse, type HubHandlers, TranscriptsApi } from '../../../backend';
import { showToastMessage } from '../../../host';
import { appLogger, type InteractionType, requireSessionId } from '../../../model';
import {
  aiClassificationAgentNotesActions as actions,
  type RootState,
  selectAiAgentNotes,
  selectIsAiNotesEnabled,
  selectIsAiNotesLoading,
} from '../../../state';

const logContext = 'Transcription Event';
const logPrefix = '[TranscriptionSummaryResult]';

/** The interaction can't be closed while notes are awaited. */
const patienceMs = 60_000;

export const classificationHubEvents: HubHandlers = {
  AgentHub: {
    TranscriptionSummaryResult({ store }, result) {
      appLogger.info({ logContext, message: logPrefix, contents: result });
      if (selectIsAiNotesEnabled(store.getState())) store.dispatch(actions.generatedNotesEnded(result));
      else appLogger.info({ logContext, message: `${logPrefix} Event ignored. Feature not activated` });
    },
  },
};

const reportFailure = () => showToastMessage('genericError', { type: 'red' });

/** The notes themselves come through the hub, possibly before the request's answer. */
export function* requestGeneratedNotes({ callId, typeId }: { callId: string; typeId: InteractionType }) {
  try {
    // If an outcome or a reset comes first, the race cancels the inner call, so a late answer no
    // longer puts requestToGenerateAINotesSucceeded.
    const { isOver } = yield* race({
      isOver: take([actions.generatedNotesSuccessfully, actions.generatedNotesError, actions.reset]),
      waited: call(function* () {
        yield* call(TranscriptsApi.requestSummary, requireSessionId(), callId, typeId);
        yield* put(actions.requestToGenerateAINotesSucceeded());
      }),
    });
    if (isOver) return;
    // Only a reset shortens this wait. Notes that arrive during it are noticed afterwards through
    // the loading flag, which is why the flag is read before an error is put.
    yield* race([take(actions.reset), delay(patienceMs)]);
    if (!(yield* select(selectIsAiNotesLoading))) return;
    yield* put(actions.generatedNotesError());
  } catch (error) {
    appLogger.error({ logContext, message: 'Error requesting generated notes', contents: error });
    yield* put(
      actions.requestToGenerateAINotesFailed({ code: error instanceof ErrorResponse ? error.code : undefined }),
    );
  }
  // Reached after a timeout and after a failed request alike; the other paths have returned by
  // now.
  yield* reportFailure();
}

/**
 * Gives the reason as text for the log, or undefined when the result should be used. A missing
 * call id or type in the store counts as a mismatch, so results that come while nothing is awaited
 * are dropped. A second result for the same call is dropped once notes are present.
 */
function reasonToIgnore(state: RootState, { workItemId, workItemTypeId }: TranscriptionSummaryEvent) {
  const { callId, typeId, generatedNotesResult } = selectAiAgentNotes(state);
  if (!callId || workItemId !== callId) return 'Call ID does not match';
  if (!typeId || workItemTypeId !== typeId) return 'Type Id does not match';
  return generatedNotesResult.value ? 'Already has generated notes' : undefined;
}

export function* handleGeneratedNotes(result: TranscriptionSummaryEvent) {
  const reason = yield* select(reasonToIgnore, result);
  if (reason) return appLogger.info({ logContext, message: `${logPrefix} Ignored result. ${reason}` });

  // A result without data leaves all four undefined and so falls through to the failure branch.
  const { summary, action_items: actionItems, message, error } = result.data ?? {};
  // Success needs both the flag and a summary that is a string. Action items are optional:
  // anything but an array becomes an empty list.
  if (result.success && typeof summary === 'string') {
    return yield* put(
      actions.generatedNotesSuccessfully({ summary, actionItems: Array.isArray(actionItems) ? actionItems : [] }),
    );
  }
  const failure = result.success ? 'Error on handling generated notes message' : 'AI server error';
  appLogger.error({ logContext, message: `${logPrefix} ${failure}`, contents: { message, error } });
  yield* put(actions.generatedNotesError());
  yield* reportFailure();
}
