/*
 * Answers questions about the e-mail part of the root state without changing it. Plain selectors
 * hand out the stored value itself, while the derived ones boil several fields down to a boolean,
 * a number or one stored item. None returns a newly built object or array, so a view that compares
 * results by reference is not redrawn without a change in what it reads. Writing, saving a draft
 * and being busy are separate questions here, each with its own set of operations.
 */
import type { RootState } from './root';

export const selectActiveEmail = (state: RootState) => state.email.activeEmail;
export const selectReplyEmail = (state: RootState) => state.email.replyEmail;
export const selectForwardEmail = (state: RootState) => state.email.forwardEmail;
export const selectNewEmail = (state: RootState) => state.email.newEmail;
export const selectEmailReplying = (state: RootState) => state.email.replying;
export const selectEmailReplied = (state: RootState) => state.email.replied;
export const selectEmailForwarding = (state: RootState) => state.email.forwarding;
export const selectEmailForwarded = (state: RootState) => state.email.forwarded;
export const selectStartingNewEmail = (state: RootState) => state.email.startingNewEmail;
/**
 * True from the start of a reply, a forward or a new e-mail until that operation is set idle,
 * whether or not anything is being sent.
 */
export const selectIsWritingEmail = ({ email }: RootState) =>
  [email.replying, email.forwarding, email.startingNewEmail].some(({ isActive }) => isActive);
export const selectIsUpdatingDraft = (state: RootState) => state.email.updatingDraft;
/**
 * Unsettled means that a draft update is running or that at least one id is left in
 * `attachmentWork`. Both must have ended before the draft counts as settled.
 */
export const selectIsDraftUnsettled = ({ email }: RootState) =>
  email.updatingDraft.isActive || email.attachmentWork.length > 0;
export const selectIsEmailValidationInProgress = (state: RootState) => state.email.emailValidationInProgress;
export const selectEmailErrorsForRetry = (state: RootState) => state.email.emailErrorForRetry;
/**
 * Counts the kinds of failed change, not the single failures: a failed subject and three failed
 * attachments give 2, as the attachments share one key.
 */
export const selectEmailErrorForRetryCount = (state: RootState) => Object.keys(state.email.emailErrorForRetry).length;
export const selectEmailRetryRequestsCount = (state: RootState) => state.email.emailRetryRequestsCount;
export const selectUnansweredSend = (state: RootState) => state.email.unansweredSend;
export const selectUnansweredEnd = (state: RootState) => state.email.unansweredEnd;
export const selectAddressesValidation = (state: RootState) => state.email.validation.addresses;
export const selectAssignedEmailInfo = (state: RootState) => state.email.assignedEmailInfo;
export const selectMailId = (state: RootState) => state.email.assignedEmailInfo.MailId;
export const selectIsEmailAnswered = ({ email }: RootState) => email.replied || email.forwarded;
export const selectSuspendedEmails = (state: RootState) => state.email.suspendedEmails;
/**
 * The stored count, which is set apart from the list and need not equal the length of `emails`.
 */
export const selectSuspendedEmailsCount = (state: RootState) => state.email.suspendedEmails.count;
export const selectSuspendedEmailsCountUpdateEvent = (state: RootState) => state.email.suspendedEmails.countUpdateEvent;
export const selectLastKnownEmailQueueInfo = (state: RootState) => state.email.lastKnownEmailQueueInfo;
export const selectSuspendDueDate = (state: RootState) => state.email.suspending.dueDate;
export const selectAllowRoutingToSuspendedEmails = (state: RootState) =>
  state.email.agentSettings.allowRoutingToSuspendedEmails;
export const selectAllowSendToQueues = (state: RootState) => state.email.agentSettings.allowSendToQueues;
export const selectSendToQueue = (state: RootState) => state.email.sendToQueue;
export const selectActiveBlockingOperation = (state: RootState) => state.email.unsavedProgress.activeBlockingOperation;
export const selectActionPanelControls = (state: RootState) => state.email.actionPanelControls;
export const selectEmailTemplates = (state: RootState) => state.email.editor.templates;
export const selectEmailSignatures = (state: RootState) => state.email.editor.signatures;
export const selectEmailEditor = (state: RootState) => state.email.editor;
export const selectEmailLanguage = (state: RootState) => state.email.language;

export const selectDraftValidation = (state: RootState, draftId: string | undefined) =>
  draftId === undefined ? undefined : state.email.validation.drafts[draftId];
/**
 * Gives undefined when no listed e-mail has the id.
 */
export const selectSuspendedEmail = (state: RootState, mailId: string | null | undefined) =>
  state.email.suspendedEmails.emails.find((email) => email.mailId === mailId);
/**
 * An e-mail that is not in the list and one without a due date both give null, so null does not
 * tell the two apart.
 */
export const selectSuspendedEmailDueDate = (state: RootState, mailId: string | null | undefined) =>
  selectSuspendedEmail(state, mailId)?.dueDateUtc ?? null;
export const selectTemplateContent = (state: RootState, id: string) => state.email.editor.templateContent[id];

/**
 * Replying, forwarding, starting a new e-mail and updating a draft are left out on purpose of the
 * result: an agent who is still writing is not busy.
 */
export function selectIsEmailBusy({ email }: RootState): boolean {
  return [
    email.loading,
    email.releasing,
    email.creatingDraft,
    email.replySending,
    email.forwardSending,
    email.sendingNewEmail,
    email.replyDiscarding,
    email.forwardDiscarding,
    email.discardingSendingNewEmail,
    email.resuming,
    email.suspending,
    email.sendToQueue.fetchingQueues,
    email.sendToQueue.sendingEmailToQueue,
  ].some(({ isActive }) => isActive);
}

/**
 * The same function under a second name, so a change to the list above reaches the users of both.
 */
export const selectIsEmailOperationActive = selectIsEmailBusy;
