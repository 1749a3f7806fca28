export enum EmailPriority {
  Priority1 = 'Priority1',
  Priority2 = 'Priority2',
  Priority3 = 'Priority3',
  Priority4 = 'Priority4',
  Priority5 = 'Priority5',
  Priority6 = 'Priority6',
  Priority7 = 'Priority7',
  Priority8 = 'Priority8',
  Priority9 = 'Priority9',
  Priority10 = 'Priority10',
}

export enum MailTrackingMode {
  Disabled = 'Disabled',
  Optional = 'Optional',
  OptionalWithWarning = 'OptionalWithWarning',
  Mandatory = 'Mandatory',
}

export enum OutgoingEmailPermission {
  Denied = 'Denied',
  Allowed = 'Allowed',
}

export enum AttachmentUploadState {
  Unknown = 'unknown',
  Uploading = 'uploading',
  Uploaded = 'uploaded',
  Failed = 'failed',
}

export enum SuspendedBy {
  User = 'User',
  System = 'System',
}

export interface EmailAddress {
  address: string;
  name?: string;
  invalid?: boolean;
}

export interface StorageLocation {
  location: string;
  headers: { name: string; value: string }[];
}

export interface EmailAttachment {
  attachmentId: string;
  fileName: string;
  fileExtension?: string;
  mimeType?: string;
  size: number;
  slot?: { get: StorageLocation };
}

export interface EmailMessage {
  mailId: string;
  sent: string;
  subject: string;
  textBody: string;
  htmlBody?: string;
  from: EmailAddress[];
  to: EmailAddress[];
  carbonCopy: EmailAddress[];
  blindCarbonCopy: EmailAddress[];
  replyTo: EmailAddress[];
  attachments: EmailAttachment[];
  attachmentCount: number;
  canForward: boolean;
  canReply: boolean;
  isReplied: boolean;
  isForwarded: boolean;
}

export interface UploadInfo {
  attachmentId?: string;
  type: AttachmentUploadState;
  loadedPercent?: number;
  error?: string;
  securityIssue?: string;
}

export interface AttachmentListItem {
  listItemId: string;
  attachmentId?: string;
  fileInfo: { name: string; fileExtension?: string; mimeType?: string; size: number; fullFileName: string };
  slot?: EmailAttachment['slot'];
  originalFile?: File;
  uploadInfo: UploadInfo;
}

export interface DraftFields {
  to: EmailAddress[];
  carbonCopy: EmailAddress[];
  blindCarbonCopy: EmailAddress[];
  subject: string;
  htmlBody: string;
}

export interface EmailDraft extends DraftFields {
  draftId?: string;
  attachments: AttachmentListItem[];
}

export interface EmailAssignment {
  BindingId: string | null;
  MailId: string | null;
  QueueId: number | null;
  QueueName: string | null;
  SessionId: string | null;
}

export interface EmailActionError {
  entityId?: string | null;
  actionName: string;
  description: string;
  error: unknown;
}

export const ADDRESS_VALIDATION_ACTION = 'Email address validation';

export interface ValidationResult {
  invalid: boolean;
  errorMessages?: string[];
}

export interface AddressVerdict extends ValidationResult {
  entityId: string;
}

export type DraftHeaderName = Exclude<keyof DraftFields, 'htmlBody'>;

export interface HeaderValidation {
  common?: ValidationResult;
  address?: ValidationResult;
}

export type DraftValidation = Record<DraftHeaderName, HeaderValidation>;

export interface EmailTemplate {
  id: string;
  name: string;
  templateType: 'Content' | 'Signature';
}

export interface EmailQueue {
  queueId: number;
  queueName: string;
}

export interface SuspendedEmail {
  mailId: string;
  dueDateUtc?: string | null;
  suspendedReason?: SuspendedBy;
  incomingEmail?: { mailId: string; lastQueueId?: number; lastQueue?: { queueName: string } };
}

export interface AgentEmailSettings {
  allowRoutingToSuspendedEmails: boolean;
  allowSendToQueues: boolean;
}

export interface ClientEmailSettings {
  companyId: number | null;
  emailQueuesEnabled: boolean;
  mailMainSubjectSelectionMandatory: boolean;
  mailResolutionSelectionMandatory: boolean;
  mailSenderTypeSelectionMandatory: boolean;
  mailTrackingMode: MailTrackingMode;
  outgoingEmailAllowed: OutgoingEmailPermission;
  outgoingEmailApprovalRequired: boolean;
}

export const defaultAgentEmailSettings: Readonly<AgentEmailSettings> = {
  allowRoutingToSuspendedEmails: false,
  allowSendToQueues: false,
};

export const defaultClientEmailSettings: Readonly<ClientEmailSettings> = {
  companyId: null,
  emailQueuesEnabled: false,
  mailMainSubjectSelectionMandatory: false,
  mailResolutionSelectionMandatory: false,
  mailSenderTypeSelectionMandatory: false,
  mailTrackingMode: MailTrackingMode.Disabled,
  outgoingEmailAllowed: OutgoingEmailPermission.Denied,
  outgoingEmailApprovalRequired: false,
};

export const emptyDraftValidation: Readonly<DraftValidation> = {
  to: {},
  blindCarbonCopy: {},
  carbonCopy: {},
  subject: {},
};

export function createEmailMessage(members?: Partial<EmailMessage>): EmailMessage {
  return {
    mailId: '',
    sent: new Date().toISOString(),
    subject: '',
    textBody: '',
    from: [],
    to: [],
    carbonCopy: [],
    blindCarbonCopy: [],
    replyTo: [],
    attachments: [],
    attachmentCount: 0,
    canForward: true,
    canReply: true,
    isReplied: false,
    isForwarded: false,
    ...members,
  };
}

export function createEmailDraft(members?: Partial<EmailDraft>): EmailDraft {
  return { to: [], carbonCopy: [], blindCarbonCopy: [], subject: '', htmlBody: '', attachments: [], ...members };
}

export function formatEmailAddressList(addresses: readonly EmailAddress[]): string {
  return addresses.map(({ name, address }) => (name ? `${name} <${address}>` : address)).join('; ');
}
