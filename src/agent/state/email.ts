/*
 * Holds the reducers for everything the agent does with e-mails: the running operations, the three
 * drafts with their attachments, failed changes kept for a retry, validation results, the queues
 * and the editor. An operation is started and ended by the same action with another payload, and
 * the selectors work out from these flags whether the agent is busy. Reply, forward and new e-mail
 * share their draft logic through factories that take the draft's key. Attachments are matched by
 * `listItemId` throughout, both in the drafts and in the retry store. Work on one e-mail ends with
 * `resetEmailState`, which spares what belongs to the session.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { getRecordKeys } from '#shared/values/records';
import {
  ADDRESS_VALIDATION_ACTION,
  type AddressVerdict,
  type AttachmentListItem,
  type DraftFields,
  type DraftHeaderName,
  type DraftValidation,
  type EmailActionError,
  type EmailAssignment,
  type EmailAttachment,
  type EmailMessage,
  type EmailPriority,
  type EmailQueue,
  type EmailTemplate,
  emptyDraftValidation,
  type HeaderValidation,
  type SuspendedEmail,
  type UploadInfo,
} from '../model';
import {
  type BlockingOperation,
  type EmailState,
  type FinishingOperation,
  idleOperation,
  initialEmailState as initialState,
  noForward,
  noNewEmail,
  noReply,
  type Operation,
} from './email-state';
import { setterFor, signal } from './reducers';

/** To where an e-mail goes back that the agent never got to see. */
export type EmailReturn = { mailId: string } & (
  | { dueDate: string }
  | { queueId: number | null; priority: EmailPriority }
);

/**
 * The state fields that hold a draft. The factories below take one of them, so a reply, a forward
 * and a new e-mail behave alike.
 */
export type DraftKey = 'replyEmail' | 'forwardEmail' | 'newEmail';

const set = setterFor<EmailState>();

/**
 * Merges into the draft: fields missing from the payload stay, while a field that is present
 * replaces the old value whole, even if it is undefined.
 */
const updateDraft =
  (key: DraftKey) =>
  (state: EmailState, { payload }: PayloadAction<Partial<DraftFields>>) => {
    Object.assign(state[key], payload);
  };

/**
 * Builds a new list and leaves the given one as it is. An unknown id gives a list with the same
 * items.
 */
const without = (items: AttachmentListItem[], id: string) => items.filter(({ listItemId }) => listItemId !== id);

/** An item that is there already, as when a failed upload is tried again, keeps its place. */
function putInto(items: AttachmentListItem[], item: AttachmentListItem): void {
  // `findIndex` gives -1 for a new id, and writing at `items.length` then appends. With items 1
  // and 2 in the list, item 1 goes to index 0 and item 3 to index 2.
  const index = items.findIndex(({ listItemId }) => listItemId === item.listItemId);
  items[index < 0 ? items.length : index] = item;
}

const addAttachments =
  (key: DraftKey) =>
  (state: EmailState, { payload }: PayloadAction<AttachmentListItem[]>) => {
    // One item after the other, so that an id that occurs twice in the payload ends up once in the
    // draft, with the later item.
    for (const item of payload) putInto(state[key].attachments, item);
  };

const updateAttachment =
  (key: DraftKey) =>
  (state: EmailState, { payload }: PayloadAction<{ listItemId: string; uploadInfo: UploadInfo }>) => {
    const item = state[key].attachments.find(({ listItemId }) => listItemId === payload.listItemId);
    // News of an upload may come after its item was removed from the draft. It is then dropped and
    // does not bring the item back.
    if (item) item.uploadInfo = payload.uploadInfo;
  };

const removeAttachment =
  (key: DraftKey) =>
  (state: EmailState, { payload }: PayloadAction<AttachmentListItem>) => {
    state[key].attachments = without(state[key].attachments, payload.listItemId);
  };

/**
 * The toolkit hands each reducer an Immer draft of the state. A reducer may change that draft or
 * return a new state, but doing both in one call throws.
 */
export const emailSlice = createSlice({
  name: 'email',
  initialState,
  reducers: {
    setActiveEmailLoading: set('loading'),
    setEmailResuming: set('resuming'),
    setEmailReleasing: set('releasing'),
    // Puts the whole operation back, so the entity id and the status wanted afterwards go too, not
    // just the active flag.
    resetEmailReleasing(state) {
      state.releasing = idleOperation;
    },
    setEmailReplying: set('replying'),
    setEmailForwarding: set('forwarding'),
    setEmailReplySending: set('replySending'),
    setEmailForwardSending: set('forwardSending'),
    setEmailReplyDiscarding: set('replyDiscarding'),
    setEmailForwardDiscarding: set('forwardDiscarding'),
    setEmailReplied: set('replied'),
    setEmailForwarded: set('forwarded'),
    setSendingNewEmail: set('sendingNewEmail'),
    setStartingNewEmail: set('startingNewEmail'),
    setDiscardingNewEmail: set('discardingSendingNewEmail'),
    setEmailCreatingDraft: set('creatingDraft'),
    setEmailUpdatingDraft: set('updatingDraft'),
    setEmailSuspending: set('suspending'),

    // Does not make the agent busy: `selectIsEmailBusy` looks at `sendingEmailToQueue`, which the
    // next reducer sets.
    setEmailSendingToQueue(state, { payload }: PayloadAction<Operation>) {
      state.sendToQueue.sendingToQueue = payload;
    },
    sendEmailToQueue(state, { payload }: PayloadAction<FinishingOperation>) {
      state.sendToQueue.sendingEmailToQueue = payload;
    },
    // The loaded queues, the selected queue and the priority stay as they were.
    cancelSendToQueueEmail(state) {
      state.sendToQueue.sendingToQueue = idleOperation;
    },
    setFetchingEmailQueues(state, { payload }: PayloadAction<Operation>) {
      state.sendToQueue.fetchingQueues = payload;
    },
    // An empty list means that the queues were loaded and there are none. Before loading, the
    // field is undefined.
    setEmailQueues(state, { payload }: PayloadAction<EmailQueue[]>) {
      state.sendToQueue.queues = payload;
    },
    setSelectedEmailQueue(state, { payload }: PayloadAction<EmailQueue | undefined>) {
      state.sendToQueue.selectedQueue = payload;
    },
    setSelectedEmailPriority(state, { payload }: PayloadAction<EmailPriority>) {
      state.sendToQueue.selectedPriority = payload;
    },

    setActiveEmail: set('activeEmail'),
    setAssignedEmailInfo: set('assignedEmailInfo'),
    updateAssignedEmailInfo: set('assignedEmailInfo'),
    setActiveLastKnownEmailQueueInfo: set('lastKnownEmailQueueInfo'),
    showEmailNotification: signal<{ email: EmailMessage; emailAssignment: EmailAssignment }>(),
    returnEmail: signal<EmailReturn>(),

    setEmailReply: set('replyEmail'),
    setEmailForward: set('forwardEmail'),
    setEmailSend: set('newEmail'),
    updateEmailReply: updateDraft('replyEmail'),
    updateEmailForward: updateDraft('forwardEmail'),
    updateEmailSend: updateDraft('newEmail'),
    // The later spread wins, so the draft and its three operations go back to idle together.
    // `replied` is not part of `noReply` and survives, which lets `selectIsEmailAnswered` stay
    // true after the draft is gone.
    resetEmailReply: (state) => ({ ...state, ...noReply }),
    resetEmailForward: (state) => ({ ...state, ...noForward }),
    resetSendingNewEmail: (state) => ({ ...state, ...noNewEmail }),

    addAttachmentsReply: addAttachments('replyEmail'),
    addAttachmentsForward: addAttachments('forwardEmail'),
    addAttachmentsNewEmail: addAttachments('newEmail'),
    updateAttachmentReply: updateAttachment('replyEmail'),
    updateAttachmentForward: updateAttachment('forwardEmail'),
    updateAttachmentNewEmail: updateAttachment('newEmail'),
    removeAttachmentReply: removeAttachment('replyEmail'),
    removeAttachmentForward: removeAttachment('forwardEmail'),
    removeAttachmentNewEmail: removeAttachment('newEmail'),
    // Every id that is added here needs its `attachmentWorkEnded`, also after a failure. One that
    // is left over keeps `selectIsDraftUnsettled` true until the state is reset.
    attachmentWorkStarted(state, { payload }: PayloadAction<string>) {
      state.attachmentWork.push(payload);
    },
    // Removes by value, so jobs may end in another order than they started.
    attachmentWorkEnded(state, { payload }: PayloadAction<string>) {
      state.attachmentWork = state.attachmentWork.filter((id) => id !== payload);
    },
    downloadAttachment(state, { payload }: PayloadAction<EmailAttachment>) {
      // One entry per attachment: asking again while a download runs leaves the state as it is.
      if (state.attachmentsDownloading.some(({ entityId }) => entityId === payload.attachmentId)) return;
      state.attachmentsDownloading.push({ isActive: true, entityId: payload.attachmentId });
    },
    downloadAttachmentCompleted(state, { payload }: PayloadAction<EmailAttachment>) {
      state.attachmentsDownloading = state.attachmentsDownloading.filter(
        ({ entityId }) => entityId !== payload.attachmentId,
      );
    },

    // The list is made at the first failure. An attachment that fails again replaces its earlier
    // entry, so it is not retried twice.
    addAttachmentForRetry(state, { payload }: PayloadAction<AttachmentListItem>) {
      state.emailErrorForRetry.attachments ??= [];
      putInto(state.emailErrorForRetry.attachments, payload);
    },
    // A flag without an attachment id. It adds one to `selectEmailErrorForRetryCount`, however
    // many slots were lost.
    attachmentSlotLost(state) {
      state.emailErrorForRetry.hasLostSlot = true;
    },
    // `kept` is still the Immer draft, so the deletion below reaches the state. Without a stored
    // list, `without` gets an empty one and nothing remains of it.
    removeAttachmentFromRetry({ emailErrorForRetry: kept }, { payload }: PayloadAction<string>) {
      kept.attachments = without(kept.attachments ?? [], payload);
      // An empty list would count as a failed change.
      if (kept.attachments.length === 0) delete kept.attachments;
    },
    // Failures add up by field: a failed subject stays when another field fails later, and a
    // second failed subject replaces the first.
    setEmailErrorsForRetry(state, { payload }: PayloadAction<Partial<DraftFields>>) {
      Object.assign(state.emailErrorForRetry, payload);
    },
    // The payload's keys say what to forget and its values are ignored. The keys are deleted
    // rather than set to undefined because the count of failed changes goes by keys.
    removeEmailErrorFromRetry(state, { payload }: PayloadAction<Partial<DraftFields>>) {
      for (const field of getRecordKeys(payload as DraftFields)) delete state.emailErrorForRetry[field];
    },
    resetEmailErrorsForRetry(state) {
      state.emailErrorForRetry = {};
    },
    retryEmailHeadersCompleted: signal(),
    retryAttachmentsCompleted: signal(),
    increaseEmailRetryRequestsCount(state) {
      state.emailRetryRequestsCount += 1;
    },
    resetEmailRetryRequestsCount(state) {
      state.emailRetryRequestsCount = 0;
    },
    setUnansweredSend: set('unansweredSend'),
    setUnansweredEnd: set('unansweredEnd'),
    // The error is stored for any action, but the progress flag falls only when the address check
    // itself failed. Otherwise a failed draft update would make a running check look finished.
    setEmailActionError(state, { payload }: PayloadAction<EmailActionError>) {
      state.actionError = payload;
      if (payload.actionName === ADDRESS_VALIDATION_ACTION) state.emailValidationInProgress = false;
    },

    // Replaces the result for the whole draft, unlike the next reducer, which changes a single
    // header.
    updateDraftValidation(state, { payload }: PayloadAction<{ draftId: string; draftValidation: DraftValidation }>) {
      state.validation.drafts[payload.draftId] = payload.draftValidation;
    },
    updateDraftHeaderValidation(
      state,
      { payload }: PayloadAction<{ draftId: string; headerName: DraftHeaderName; validation: HeaderValidation }>,
    ) {
      const { draftId, headerName, validation } = payload;
      const draft = state.validation.drafts[draftId] ?? emptyDraftValidation;
      // Two levels are copied: the other headers keep their results, and the named header keeps
      // the fields that `validation` does not mention. `emptyDraftValidation` is shared, so it is
      // copied and not written to.
      state.validation.drafts[draftId] = { ...draft, [headerName]: { ...draft[headerName], ...validation } };
    },
    updateAddressesValidation(state, { payload }: PayloadAction<Record<string, AddressVerdict>>) {
      // Verdicts pile up across checks by address, and a newer one replaces the older.
      state.validation.addresses = { ...state.validation.addresses, ...payload };
      state.emailValidationInProgress = false;
    },
    // Stays set until verdicts arrive, the address check fails or the whole e-mail state is reset.
    setValidationInProgress(state) {
      state.emailValidationInProgress = true;
    },

    setEditorTemplates(state, { payload }: PayloadAction<EmailTemplate[]>) {
      state.editor.templates = payload;
    },
    setEditorSignatures(state, { payload }: PayloadAction<EmailTemplate[]>) {
      state.editor.signatures = payload;
    },
    templateContentRequested: signal<string>(),
    // Contents are kept by template id, so loading one template leaves the others in place.
    setEditorTemplateContent(state, { payload }: PayloadAction<{ id: string; content: string }>) {
      state.editor.templateContent[payload.id] = payload.content;
    },
    setEmailEditorInsertedContent(state, { payload }: PayloadAction<EmailState['editor']['insertedContent']>) {
      state.editor.insertedContent = payload;
    },
    setEmailEditorCaret(state, { payload }: PayloadAction<EmailState['editor']['caret']>) {
      state.editor.caret = payload;
    },
    setEmailEditorError: signal<{ entityId?: string | null; errorMessage: string }>(),

    suspendedEmailsRequested: signal<{ top?: number }>(),
    suspendedEmailsCounterRequested: signal(),
    setSuspendedEmailsLoading(state, { payload }: PayloadAction<boolean>) {
      state.suspendedEmails.isLoading = payload;
    },
    updateSuspendedEmails(state, { payload }: PayloadAction<SuspendedEmail[]>) {
      state.suspendedEmails.emails = payload;
    },
    setSuspendedEmailsCount(state, { payload }: PayloadAction<number>) {
      state.suspendedEmails.count = payload;
    },
    // Leaves `count` untouched. That number changes through `setSuspendedEmailsCount`.
    notifySuspendedEmailsCountUpdate(state, { payload }: PayloadAction<{ count: number }>) {
      state.suspendedEmails.countUpdateEvent = payload;
    },

    addControlsToActionPanel: set('actionPanelControls'),
    resetActionPanel(state) {
      state.actionPanelControls = undefined;
    },
    // Undefined removes the waiting step without running its `action`.
    setActiveUnsavedProgressModal(state, { payload }: PayloadAction<BlockingOperation | undefined>) {
      state.unsavedProgress.activeBlockingOperation = payload;
    },
    setAgentSettings: set('agentSettings'),
    setLanguage: set('language'),
    // Keeps three fields and takes the rest from the initial state, including the drafts, the
    // retry store, validation results and the loaded templates. A field that must outlive one
    // e-mail has to be named here.
    resetEmailState: ({ agentSettings, language, suspendedEmails }) => ({
      ...initialState,
      agentSettings,
      language,
      suspendedEmails,
    }),
  },
});

export const emailActions = emailSlice.actions;
