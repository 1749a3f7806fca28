import { call, put, select } from 'typed-redux-saga';
import type { ValidationProblem } from '#shared/contact-center/email';
import { emailService, isRefusal } from '../../../backend';
import { navigateTo } from '../../../host';
import {
  AgentRoute,
  type AttachmentListItem,
  AttachmentUploadState,
  createEmailDraft,
  emptyDraftValidation,
} from '../../../model';
import {
  agentStatusActions,
  availablePayload,
  busyEmailingPayload,
  emailActions,
  notReadyPayload,
  type RootState,
  selectEmailForwarding,
  selectEmailReplying,
  selectSendToQueue,
  selectUnansweredSend,
} from '../../../state';
import { type AnswerKind, type DraftKind, draftOf, forward, isAnswer, newEmail, reply } from './draft-kinds';
import { takeInterruptedDraft, type WrittenDraft, writtenDraft } from './interrupted-drafts';
import { emailLanguageStrings, reportEmailActionError, showDefaultToast, showRedToast } from './reports';
import { loadEmailTemplates } from './templates';

function* createDraft(kind: DraftKind, mailId: string) {
  const { cc, bcc, ...draft } = yield* call(() => kind.create(mailId));
  yield* put(kind.set(createEmailDraft({ ...draft, carbonCopy: cc, blindCarbonCopy: bcc })));
  yield* put(emailActions.updateDraftValidation({ draftId: draft.draftId, draftValidation: emptyDraftValidation }));
}

/** Of files that share a name, the size tells which was removed. If it doesn't, all stay, for the agent to see. */
function removedEarlier(offered: AttachmentListItem[], kept: AttachmentListItem[]) {
  const isAmong = (items: AttachmentListItem[], { fileInfo: { fullFileName, size } }: AttachmentListItem) =>
    items.some(({ fileInfo: file }) => file.fullFileName === fullFileName && file.size === size && size > 0);
  const missing = kept.filter((item) => !isAmong(offered, item)).map(({ fileInfo }) => fileInfo.fullFileName);
  return offered.filter((item) => !isAmong(kept, item) && !missing.includes(item.fileInfo.fullFileName));
}

/** Goes on with a draft that can't be sent itself. */
function* takeOver(kind: DraftKind, { draft, caret }: WrittenDraft) {
  const { to, carbonCopy, blindCarbonCopy, subject, htmlBody, attachments, draftId } = draft;
  yield* put(kind.update({ to, carbonCopy, blindCarbonCopy, subject, ...(htmlBody && { htmlBody }) }));
  if (caret && caret.draftId === draftId)
    yield* put(emailActions.setEmailEditorCaret({ ...caret, draftId: (yield* draftOf(kind)).draftId }));

  const originals = attachments.filter(({ originalFile }) => !originalFile);
  for (const item of removedEarlier((yield* draftOf(kind)).attachments, originals))
    yield* put(kind.removeAttachment(item));
  const uploadInfo = { type: AttachmentUploadState.Unknown, loadedPercent: 0 };
  const uploads = attachments.filter(({ originalFile }) => originalFile);
  yield* put(kind.addAttachments(uploads.map((item) => ({ ...item, uploadInfo }))));
}

/** What was written after the draft had gone out goes on in one of its own. */
export function* continueInNewDraft(kind: DraftKind, mailId: string) {
  const former = yield* select((state: RootState) => writtenDraft(kind, state));
  yield* createDraft(kind, mailId);
  yield* forgetFailedChanges();
  yield* takeOver(kind, former);
}

function* reportDraftError(error: unknown, entityId?: string) {
  const errors = (error as Partial<ValidationProblem> | undefined)?.extensions?.errors;
  const noSender = errors?.find(({ errorCode }) => errorCode === 'CannotFindValidFromHeader');
  if (noSender) yield* showRedToast(noSender.message);
  else
    yield* reportEmailActionError({
      entityId,
      actionName: 'Get draft',
      description: 'Getting email draft is failed',
      error,
    });
}

export function* startAnswer(kind: AnswerKind, entityId: string) {
  if ((yield* draftOf(kind)).draftId) return yield* navigateTo(kind.route);
  // Before the route changes, or the screen would first show without its draft.
  yield* put(emailActions.setEmailCreatingDraft({ isActive: true, entityId }));
  try {
    yield* navigateTo(kind.route);
    yield* createDraft(kind, entityId);
    const interrupted = takeInterruptedDraft(kind, entityId);
    if (interrupted) yield* takeOver(kind, interrupted);
    yield* loadEmailTemplates(entityId);
  } catch (error) {
    yield* reportDraftError(error, entityId);
    yield* put(kind.setOpen({ entityId, isActive: false }));
    yield* navigateTo(AgentRoute.EmailView);
  }
  yield* put(emailActions.setEmailCreatingDraft({ isActive: false, entityId }));
}

export function* startNewEmail() {
  yield* put(agentStatusActions.setAgentStatus(busyEmailingPayload()));
  // A chat that was already on its way has interrupted it.
  if ((yield* draftOf(newEmail)).draftId) return yield* navigateTo(newEmail.route);
  yield* put(emailActions.setEmailCreatingDraft({ isActive: true, entityId: null }));
  try {
    yield* navigateTo(newEmail.route);
    yield* createDraft(newEmail, '');
    const interrupted = takeInterruptedDraft(newEmail);
    if (interrupted) yield* takeOver(newEmail, interrupted);
  } catch (error) {
    yield* reportDraftError(error);
    yield* put(newEmail.setOpen({ isActive: false }));
    yield* put(agentStatusActions.setAgentStatus(availablePayload()));
    yield* navigateTo(AgentRoute.Statistics);
  }
  yield* put(emailActions.setEmailCreatingDraft({ isActive: false, entityId: null }));
}

export function* forgetFailedChanges() {
  yield* put(emailActions.resetEmailErrorsForRetry());
  yield* put(emailActions.resetEmailRetryRequestsCount());
}

/** The service keeps no draft that it has sent. Only after an unknown outcome does its absence mean that. */
export function* hasGoneOut(draftId: string) {
  return draftId === (yield* select(selectUnansweredSend)) && (yield* call(emailService.isDraftGone, draftId));
}

/** Who isn't told that it had gone out would write it again. */
function* deleteDraft(kind: DraftKind, draftId: string) {
  try {
    if (!(yield* hasGoneOut(draftId))) return yield* call(emailService.deleteEmailDraft, draftId);
  } catch (error) {
    // It may have gone out just now.
    if (!isRefusal(error) || !(yield* hasGoneOut(draftId))) throw error;
  }
  if (isAnswer(kind)) yield* put(kind.setSent(true));
  yield* showDefaultToast((yield* emailLanguageStrings()).sentNotification);
}

export function* discardDraft(kind: DraftKind, mailId: string) {
  const { draftId = '' } = yield* draftOf(kind);
  try {
    yield* deleteDraft(kind, draftId);
  } catch (error) {
    yield* reportEmailActionError({ entityId: mailId || draftId, ...kind.discardFailure, error });
  }
  yield* forgetFailedChanges();
  if (!isAnswer(kind)) yield* put(agentStatusActions.setAgentStatus(notReadyPayload()));
  yield* put(kind.reset());
  yield* navigateTo(isAnswer(kind) ? AgentRoute.EmailView : AgentRoute.Statistics);
}

/** Of a reply, a forward and a hand-over to a queue only one is in progress. The screens have asked the agent. */
export function* exclusiveDraftGuard(started: AnswerKind | 'send-to-queue', entityId: string) {
  if (started !== 'send-to-queue' && (yield* draftOf(started)).draftId) return;
  const isAnswering = (yield* select(selectEmailReplying)).isActive || (yield* select(selectEmailForwarding)).isActive;
  if (!isAnswering) return;

  for (const kind of [reply, forward]) {
    const { draftId } = yield* draftOf(kind);
    if (!draftId) continue;
    // Before the request: what fails to be stored meanwhile belongs to the next draft.
    yield* forgetFailedChanges();
    yield* put(kind.reset());
    try {
      yield* deleteDraft(kind, draftId);
    } catch {
      // The agent has left it behind.
    }
    return;
  }
  const { sendingToQueue } = yield* select(selectSendToQueue);
  if (sendingToQueue.isActive) yield* put(emailActions.setEmailSendingToQueue({ isActive: false, entityId }));
}
