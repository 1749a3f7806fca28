/*
 * Defines the agent's view of e-mails, drafts and uploads on top of the shared backend types, and
 * converts between address lists and text. An EmailMessage is what the backend delivers, with
 * sender and attachments made mandatory; an EmailDraft is what the agent edits, and its
 * attachments also carry their upload state. The create functions fill in defaults, so callers
 * name only what differs. splitEmailAddresses() turns typed or pasted text into single addresses,
 * but doesn't check them.
 */
import type { AgentEmailSettings, BackendAttachment, BackendEmail, EmailAddress } from '#shared/contact-center/email';

export {
  type AgentEmailSettings,
  type ClientEmailSettings,
  type EmailAddress,
  type EmailAssignment,
  EmailPriority,
  type EmailQueue,
  type EmailTemplate,
  MailTrackingMode,
  OutgoingEmailPermission,
  type StorageLocation,
  SuspendedBy,
  type SuspendedEmail,
} from '#shared/contact-center/email';

export interface EmailAttachment extends BackendAttachment {
  fileName: string;
  size: number;
}

export interface EmailMessage extends BackendEmail {
  from: EmailAddress[];
  attachments: EmailAttachment[];
}

export enum AttachmentUploadState {
  Unknown = 'unknown',
  Uploading = 'uploading',
  Uploaded = 'uploaded',
  Failed = 'failed',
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
  /**
   * Tracks the upload apart from the file, so an item can be listed before it has an attachmentId.
   */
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

export interface EmailActionError {
  entityId?: string | null;
  actionName: string;
  description: string;
  error?: unknown;
}

export const ADDRESS_VALIDATION_ACTION = 'Email address validation';

export interface ValidationResult {
  invalid: boolean;
  errorMessages?: string[];
}

export interface AddressVerdict extends ValidationResult {
  entityId: string;
}

/**
 * Derived from DraftFields: a header added there also becomes a required key of DraftValidation
 * and of emptyDraftValidation.
 */
export type DraftHeaderName = Exclude<keyof DraftFields, 'htmlBody'>;

export interface HeaderValidation {
  common?: ValidationResult;
  address?: ValidationResult;
}

export type DraftValidation = Record<DraftHeaderName, HeaderValidation>;

export const defaultAgentEmailSettings: Readonly<AgentEmailSettings> = {
  allowRoutingToSuspendedEmails: false,
  allowSendToQueues: false,
};

/**
 * One shared object, and Readonly covers only its top level. Replace a header's entry in a copy
 * rather than writing into it.
 */
export const emptyDraftValidation: Readonly<DraftValidation> = {
  to: {},
  blindCarbonCopy: {},
  carbonCopy: {},
  subject: {},
};

/**
 * The arrays are new on each call, so messages don't share them. `members` comes last: a key
 * passed as undefined overrides its default. attachmentCount stays 0 unless passed, even when
 * attachments are given.
 */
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
  // With both parts it gives "Ann <a@b>", with one part just that part.
  return addresses.map(({ name, address }) => (name && address ? `${name} <${address}>` : name || address)).join('; ');
}

/**
 * Tries three forms in turn: an optional name with the address in angle brackets, a bare address
 * followed by white space, and else everything up to a comma or semicolon. So `"Doe, Ann" <a@b>,
 * c@d e@f` gives a@b, c@d and e@f. The cap of 200 on an unquoted name limits the backtracking on
 * long text. matchAll() needs the g flag.
 */
const recipient =
  /\s*(?:(?:"[^"]*"|[^\s,;<>]+@[^\s,;<>]+|[^@;<>]{0,200})\s*<([^<>]+)>|[^\s,;<>]+@[^\s,;<>]+(?=\s)|[^,;]+)/g;

/** As mail programs copy them: with names, which may hold commas, or without, and with or without separators. */
export function splitEmailAddresses(text: string): string[] {
  // The group is set only for the bracketed form; the others use the whole match. Blank pieces are
  // dropped, but a word without "@" is returned as it is.
  return [...text.matchAll(recipient)].map(([whole, address]) => (address ?? whole).trim()).filter(Boolean);
}
