/*
 * Ties the store's e-mail actions to the workers that carry them out, so this list decides what
 * runs when. An action comes in, and its worker gets the payload or the mail id taken from it.
 * Longer operations use one action type for start and end, told apart by `isActive`; the end can
 * thus be dispatched without starting the worker again. Reply, forward and new e-mail share one
 * set of watchers, made anew for each kind.
 */
import { emailActions as actions, always, every, latest, type Operation } from '../../state';
import { applicationConfigLoaded, sessionExpired } from '../session';
import { notifyOfEmail, receiveAssignedEmail, returnEmail } from './workers/assignment';
import { deleteDraftAttachment, downloadAttachment, uploadDraftAttachments } from './workers/attachments';
import { draftAddressValidator, draftHeaderUpdater } from './workers/draft-changes';
import { forward, newEmail, reply } from './workers/draft-kinds';
import { discardDraft, exclusiveDraftGuard, startAnswer, startNewEmail } from './workers/drafts';
import { leaveSendToQueue, openSendToQueue, releaseEmail, sendEmailToQueue, suspendEmail } from './workers/finishing';
import { keepInterruptedDrafts } from './workers/interrupted-drafts';
import { sendDraft } from './workers/sending';
import { loadEmailSettings } from './workers/settings';
import { countSuspendedEmails, loadSuspendedEmails, resumeEmail } from './workers/suspended';
import { insertTemplate, reportEditorFailure } from './workers/templates';

/** The action that starts an operation also ends it; only the start is work. A new e-mail has no id yet. */
function onStart<Payload extends Operation>(
  on: { type: string } & ((payload: Payload) => { type: string; payload: Payload }),
  worker: (mailId: string, payload: Payload) => unknown,
) {
  // With `isActive` false the callback yields false and no worker is called. Otherwise it hands
  // back the worker's result, which for a generator function is an iterator that has done nothing
  // yet, so dropping the return would drop the work.
  return every(on, ({ payload }) => payload.isActive && worker(payload.entityId ?? '', payload));
}

/**
 * Two entries may listen to one action: opening a reply starts both the answer and the guard of
 * that draft, and sending to the queue has a guard beside its worker as well. Only reply and
 * forward get the opening pair, since a new e-mail starts from `setStartingNewEmail`.
 */
export const emailWatchers = [
  latest(applicationConfigLoaded, ({ payload }) => loadEmailSettings(payload)),
  every(actions.setAssignedEmailInfo, ({ payload }) => receiveAssignedEmail(payload)),
  every(actions.returnEmail, returnEmail),
  every(actions.showEmailNotification, ({ payload }) => notifyOfEmail(payload)),
  every(actions.downloadAttachment, ({ payload }) => downloadAttachment(payload)),

  every(sessionExpired, keepInterruptedDrafts),
  onStart(actions.setStartingNewEmail, startNewEmail),
  ...[reply, forward].flatMap((kind) => [
    onStart(kind.setOpen, (mailId) => startAnswer(kind, mailId)),
    onStart(kind.setOpen, (mailId) => exclusiveDraftGuard(kind, mailId)),
  ]),
  ...[reply, forward, newEmail].flatMap((kind) => [
    always(() => draftHeaderUpdater(kind)),
    always(() => draftAddressValidator(kind)),
    every(kind.addAttachments, ({ payload }) => uploadDraftAttachments(kind, payload)),
    every(kind.removeAttachment, ({ payload }) => deleteDraftAttachment(kind, payload)),
    onStart(kind.setSending, (mailId) => sendDraft(kind, mailId)),
    onStart(kind.setDiscarding, (mailId) => discardDraft(kind, mailId)),
  ]),
  every(actions.templateContentRequested, ({ payload }) => insertTemplate(payload)),
  every(actions.setEmailEditorError, ({ payload }) => reportEditorFailure(payload)),

  onStart(actions.setEmailReleasing, (mailId, { status }) => releaseEmail(mailId, status)),
  onStart(actions.setEmailSuspending, (mailId, { dueDate, status }) => suspendEmail(mailId, dueDate ?? '', status)),
  onStart(actions.setEmailSendingToQueue, (mailId) => exclusiveDraftGuard('send-to-queue', mailId)),
  onStart(actions.setEmailSendingToQueue, openSendToQueue),
  every(actions.cancelSendToQueueEmail, leaveSendToQueue),
  onStart(actions.sendEmailToQueue, (mailId, { status }) => sendEmailToQueue(mailId, status)),

  onStart(actions.setEmailResuming, resumeEmail),
  latest(actions.suspendedEmailsRequested, ({ payload }) => loadSuspendedEmails(payload)),
  every(actions.suspendedEmailsCounterRequested, countSuspendedEmails),
];
