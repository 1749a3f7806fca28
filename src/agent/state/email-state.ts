import type { ReactNode } from 'react';
import {
  type AddressVerdict,
  type AgentEmailSettings,
  type AttachmentListItem,
  createEmailDraft,
  createEmailMessage,
  type DraftFields,
  type DraftValidation,
  defaultAgentEmailSettings,
  type EmailActionError,
  type EmailAssignment,
  type EmailDraft,
  type EmailMessage,
  EmailPriority,
  type EmailQueue,
  type EmailTemplate,
  type StatusOption,
  type SuspendedEmail,
} from '../model';

/** One action both starts an operation and ends it. */
export interface Operation {
  isActive: boolean;
  entityId?: string | null;
}

/** An operation that ends the work on an e-mail, with the status that the agent wants afterwards. */
export interface FinishingOperation extends Operation {
  status?: StatusOption;
}

/** A step that waits for the agent's answer to the unsaved-progress dialog. */
export interface BlockingOperation {
  action: () => void;
  content: string;
  header: string;
}

export interface EmailState {
  loading: Operation;
  resuming: Operation;
  releasing: FinishingOperation;
  replying: Operation;
  replySending: Operation;
  replyDiscarding: Operation;
  forwarding: Operation;
  forwardSending: Operation;
  forwardDiscarding: Operation;
  creatingDraft: Operation;
  updatingDraft: Operation;
  suspending: FinishingOperation & { dueDate?: string | null };
  sendingNewEmail: Operation;
  startingNewEmail: Operation;
  discardingSendingNewEmail: Operation;
  replied: boolean;
  forwarded: boolean;
  actionPanelControls?: ReactNode;
  activeEmail: EmailMessage;
  replyEmail: EmailDraft;
  forwardEmail: EmailDraft;
  newEmail: EmailDraft;
  suspendedEmails: {
    emails: SuspendedEmail[];
    isLoading: boolean;
    count: number;
    countUpdateEvent?: { count: number };
  };
  assignedEmailInfo: EmailAssignment;
  actionError?: EmailActionError;
  emailErrorForRetry: Partial<DraftFields> & { attachments?: AttachmentListItem[]; hasLostSlot?: true };
  emailRetryRequestsCount: number;
  /** The draft whose send got no answer: only the service knows whether it went out. */
  unansweredSend?: string;
  /** The e-mail whose end got no answer: it may have left the agent. */
  unansweredEnd?: string;
  /** Ids of the running requests for an upload slot, and of the running deletions. */
  attachmentWork: string[];
  /** By attachment id: names can repeat. */
  attachmentsDownloading: Operation[];
  validation: { drafts: Record<string, DraftValidation>; addresses: Record<string, AddressVerdict> };
  lastKnownEmailQueueInfo: { mailId?: string; queueId?: number; queueName?: string };
  agentSettings: AgentEmailSettings;
  sendToQueue: {
    sendingToQueue: Operation;
    sendingEmailToQueue: FinishingOperation;
    cancelSendingToQueue: Operation;
    fetchingQueues: Operation;
    /** Absent until loaded. */
    queues?: EmailQueue[];
    selectedQueue?: EmailQueue;
    selectedPriority: EmailPriority;
  };
  unsavedProgress: { activeBlockingOperation?: BlockingOperation };
  editor: {
    templates: EmailTemplate[];
    signatures: EmailTemplate[];
    templateContent: Record<string, string>;
    /** Where the agent was writing. */
    caret?: { draftId?: string; position: number };
    insertedContent?: { entityId?: string | null; content: string };
  };
  language: string;
  emailValidationInProgress: boolean;
}

export const idleOperation: Operation = { isActive: false, entityId: null };

export const noReply = {
  replyEmail: createEmailDraft(),
  replying: idleOperation,
  replySending: idleOperation,
  replyDiscarding: idleOperation,
};

export const noForward = {
  forwardEmail: createEmailDraft(),
  forwarding: idleOperation,
  forwardSending: idleOperation,
  forwardDiscarding: idleOperation,
};

export const noNewEmail = {
  newEmail: createEmailDraft(),
  sendingNewEmail: { isActive: false },
  startingNewEmail: { isActive: false },
  discardingSendingNewEmail: { isActive: false },
};

export const initialEmailState: EmailState = {
  ...noReply,
  ...noForward,
  ...noNewEmail,
  loading: idleOperation,
  resuming: idleOperation,
  releasing: idleOperation,
  creatingDraft: idleOperation,
  updatingDraft: idleOperation,
  suspending: idleOperation,
  replied: false,
  forwarded: false,
  activeEmail: createEmailMessage(),
  suspendedEmails: { emails: [], isLoading: false, count: 0 },
  assignedEmailInfo: { BindingId: null, MailId: null, QueueId: null, QueueName: null, SessionId: null },
  emailErrorForRetry: {},
  emailRetryRequestsCount: 0,
  attachmentWork: [],
  attachmentsDownloading: [],
  validation: { drafts: {}, addresses: {} },
  lastKnownEmailQueueInfo: {},
  agentSettings: defaultAgentEmailSettings,
  sendToQueue: {
    sendingToQueue: idleOperation,
    sendingEmailToQueue: idleOperation,
    cancelSendingToQueue: idleOperation,
    fetchingQueues: idleOperation,
    selectedPriority: EmailPriority.Priority5,
  },
  unsavedProgress: {},
  editor: { templates: [], signatures: [], templateContent: {} },
  language: 'en',
  emailValidationInProgress: false,
};
