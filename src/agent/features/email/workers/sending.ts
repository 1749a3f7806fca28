/*
 * Sends a draft of any kind once the service holds it as the agent sees it. Before sending it
 * waits for running changes and repeats failed ones, by putting the ordinary draft actions and
 * waiting until their workers report completion. A send with an unclear outcome is noted in the
 * state, so that the next try first finds out whether the draft has gone out already. Success
 * leaves the draft and its screen; failure returns the agent to writing.
 */
import { call, put, select, take } from 'typed-redux-saga';
import { navigateTo } from '../../../host';
import { AgentRoute, type DraftFields } from '../../../model';
import {
  agentStatusActions,
  availablePayload,
  emailActions,
  type RootState,
  selectEmailErrorForRetryCount,
  selectEmailErrorsForRetry,
  selectEmailRetryRequestsCount,
  selectIsDraftUnsettled,
  toastActions,
} from '../../../state';
import { areFilesMissing } from '../drafts/draft-errors';
import { removeLostSlots } from './attachments';
import { type DraftKind, draftOf, isAnswer } from './draft-kinds';
import { continueInNewDraft, forgetFailedChanges, hasGoneOut } from './drafts';
import {
  emailLanguageStrings,
  isUnanswered,
  reasonOf,
  reportEmailActionError,
  showDefaultToast,
  showRedToast,
  throwIfRefused,
} from './reports';

export const MAX_EMAIL_RETRY_COUNT = 3;

function* retryFailedDraftChanges(kind: DraftKind) {
  const { attachments = [], hasLostSlot, ...failed } = yield* select(selectEmailErrorsForRetry);
  const draft = yield* draftOf(kind);
  yield* put(emailActions.increaseEmailRetryRequestsCount());
  // Emptied before the retry starts, so that what fails again is recorded afresh and seen by the
  // next round of storeWholeDraft.
  yield* put(emailActions.resetEmailErrorsForRetry());

  // With what the fields hold now, which may be newer than what failed.
  const fields = Object.keys(failed).map((field) => [field, draft[field as keyof DraftFields]]);
  // Without fields no update would go out, and the wait below would have nothing to end it.
  if (fields.length > 0) {
    yield* put(kind.update(Object.fromEntries(fields)));
    yield* take(emailActions.retryEmailHeadersCompleted);
  }
  for (const item of attachments) {
    // Removed one by one, each waiting for its own completion, so that two completions can't be
    // mistaken for one.
    yield* put(kind.removeAttachment(item));
    yield* take(emailActions.retryAttachmentsCompleted);
  }
  if (hasLostSlot) yield* removeLostSlots(kind);
}

/** Ends when the service holds the draft as the agent sees it. */
function* storeWholeDraft(kind: DraftKind) {
  while (true) {
    // Checked first, since errors can still be added while work is running. The actions merely
    // wake the loop, which then judges the state anew.
    if (yield* select(selectIsDraftUnsettled))
      yield* take([emailActions.setEmailUpdatingDraft, emailActions.attachmentWorkEnded]);
    else if ((yield* select(selectEmailErrorForRetryCount)) === 0) return;
    else if ((yield* select(selectEmailRetryRequestsCount)) < MAX_EMAIL_RETRY_COUNT)
      yield* retryFailedDraftChanges(kind);
    else throw new Error('Max retry count was exceeded.');
  }
}

const selectIsChangeUnstored = (state: RootState) =>
  selectIsDraftUnsettled(state) || selectEmailErrorForRetryCount(state) > 0;

/** Says whether the agent's last changes went out too. Otherwise they are in a new draft. */
function* deliverDraft(kind: DraftKind, mailId: string) {
  const { draftId = '', ...before } = yield* draftOf(kind);
  // Asked before anything is stored, since a draft that has gone out can't take further changes.
  // If no file is missing and no change is open, the earlier send was complete; otherwise the
  // writing moves to a new draft.
  if (yield* hasGoneOut(draftId)) {
    if (!areFilesMissing(before) && !(yield* select(selectIsChangeUnstored))) return true;
    yield* continueInNewDraft(kind, mailId);
    return false;
  }
  if (areFilesMissing(before)) throw new Error('A file has not been uploaded.');
  yield* storeWholeDraft(kind);
  // Read again, because the agent may have gone on writing while storeWholeDraft waited.
  const draft = yield* draftOf(kind);
  const sentAt = performance.now();
  try {
    throwIfRefused(yield* call(() => kind.send(draft, mailId)));
  } catch (error) {
    // Has to come before hasGoneOut, which asks the service only about the draft noted here.
    // Without the note it would answer no at once, and a send whose answer was lost would be
    // reported as failed.
    if (isUnanswered(error, sentAt)) yield* put(emailActions.setUnansweredSend(draftId));
    if (!(yield* hasGoneOut(draftId))) throw error;
  }
  return true;
}

export function* sendDraft(kind: DraftKind, mailId: string) {
  const texts = yield* emailLanguageStrings();
  // Only built here; each path that leaves the draft open puts it. An empty mailId, as a new
  // e-mail has, becomes null.
  const goOnWriting = kind.setSending({ isActive: false, entityId: mailId || null });
  try {
    if (!(yield* deliverDraft(kind, mailId))) {
      yield* put(toastActions.showToast({ text: texts.sentBeforeChanges, type: 'orange', ttl: 10_000 }));
      if (isAnswer(kind)) yield* put(kind.setSent(true));
      return yield* put(goOnWriting);
    }
  } catch (error) {
    const reason = reasonOf(error);
    if (reason) yield* showRedToast(reason);
    else {
      const entityId = mailId || (yield* draftOf(kind)).draftId;
      yield* reportEmailActionError({ entityId, ...kind.sendFailure, error }, texts.sentEmailFailed);
      // Otherwise a used-up count would make the next send fail at once if errors remain, without
      // a single retry.
      yield* put(emailActions.resetEmailRetryRequestsCount());
    }
    return yield* put(goOnWriting);
  }

  yield* forgetFailedChanges();
  if (isAnswer(kind)) yield* put(kind.setSent(true));
  yield* showDefaultToast(texts.sentNotification);
  // After an answer the agent still has the e-mail in hand, so the status changes only for a new
  // one.
  if (!isAnswer(kind)) yield* put(agentStatusActions.setAgentStatus(availablePayload()));
  yield* put(kind.reset());
  yield* navigateTo(isAnswer(kind) ? AgentRoute.EmailView : AgentRoute.Statistics);
}
