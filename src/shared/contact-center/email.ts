/**
 * Types for the email service: messages, drafts, assignments, suspended emails, settings, and the
 * routes of the actions on them. Apart from the enums they vanish when compiled, so nothing here
 * checks what the service sends. Ids connect them: `mailId`, `draftId`, `attachmentId` and an
 * assignment's `BindingId` are the values that the routes of `EmailActionRoute` ask for. File
 * content has its own addresses, each a `StorageLocation`: an upload slot holds one for `put`, an
 * attachment may hold one for `get`.
 */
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

export enum SuspendedBy {
  User = 'User',
  System = 'System',
}

export interface EmailAddress {
  address: string;
  name?: string;
  /**
   * A missing flag and false are equally falsy, so test for truth. Comparing with false would
   * overlook addresses that carry no flag.
   */
  invalid?: boolean;
}

export interface StorageLocation {
  location: string;
  /**
   * A list of pairs, not a record, so a name can occur more than once; turning it into a record
   * would keep only the last value.
   */
  headers: { name: string; value: string }[];
}

export interface BackendAttachment {
  attachmentId: string;
  /** None for a forwarded message or an invitation. */
  fileName?: string | null;
  fileExtension?: string;
  mimeType?: string;
  /**
   * May be missing or null, while 0 is a real size. Test with `== null`, so that an empty file
   * doesn't count as one of unknown size.
   */
  size?: number | null;
  /**
   * Without a slot there is no location to fetch the content from.
   */
  slot?: { get: StorageLocation };
}

export interface BackendEmail {
  mailId: string;
  sent: string;
  subject: string;
  textBody: string;
  /**
   * Optional, whereas `textBody` is required, so a display of the message can fall back to the
   * plain text.
   */
  htmlBody?: string;
  /**
   * The one address list here that can be missing or null; those of the recipients are declared as
   * arrays, possibly empty.
   */
  from?: EmailAddress[] | null;
  to: EmailAddress[];
  carbonCopy: EmailAddress[];
  blindCarbonCopy: EmailAddress[];
  replyTo: EmailAddress[];
  attachments: BackendAttachment[];
  /**
   * Declared apart from `attachments`, and the types don't tie the number to that list's length.
   */
  attachmentCount: number;
  canForward: boolean;
  canReply: boolean;
  isReplied: boolean;
  isForwarded: boolean;
}

/**
 * Arrives as the argument of the agent hub's `NotifyEmailAssigment` event, hence the capitalized
 * names. Each field can be null, so check `BindingId` before it goes into the `AssignmentComplete`
 * route, and `MailId` before a route of the message.
 */
export interface EmailAssignment {
  BindingId: string | null;
  MailId: string | null;
  QueueId: number | null;
  QueueName: string | null;
  SessionId: string | null;
}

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
  /**
   * Missing and null both mean that no due date is given.
   */
  dueDateUtc?: string | null;
  suspendedReason?: SuspendedBy;
  suspendedDateUtc?: string;
  /**
   * The message itself may be missing. Its `from`, `to` and `cc` are plain text here, not the
   * `EmailAddress` lists of `BackendEmail`.
   */
  incomingEmail?: {
    mailId: string;
    subject?: string;
    from?: string;
    /** None when it came as Bcc. */
    to?: string | null;
    cc?: string;
    lastQueueId?: number;
    lastQueue?: { queueName: string };
  };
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
  /**
   * An enum of texts, not a flag: 'Denied' is truthy too, so compare it with a member. The same
   * goes for 'Disabled' in `mailTrackingMode`.
   */
  outgoingEmailAllowed: OutgoingEmailPermission;
  outgoingEmailApprovalRequired: boolean;
}

/**
 * The copies are called `cc` and `bcc` here, but `carbonCopy` and `blindCarbonCopy` in
 * `BackendEmail`, so one can't be passed for the other. Here the address lists can be null as
 * well, and the body exists only as HTML.
 */
export interface BackendEmailDraft {
  draftId: string;
  to?: EmailAddress[] | null;
  cc?: EmailAddress[] | null;
  bcc?: EmailAddress[] | null;
  subject: string;
  htmlBody: string;
  /** Here `fileName` lacks the extension. */
  attachments: BackendAttachment[];
}

export interface AttachmentDescriptor {
  contentLength: number;
  contentType: string;
  resourceName: string;
}

export interface AttachmentUploadSlot {
  attachmentId: string;
  put: StorageLocation;
}

/**
 * Reaches the client in two places: under `validationErrors` in an ordinary answer, and under
 * `extensions.errors` in a refusal. Either list may be missing, so both need a fallback before
 * they are read.
 */
export interface ValidationError {
  errorCode: string;
  message: string;
}

/** The answer to a stored header, and to the check of an address. */
export interface ValidationAnswer {
  validationErrors?: ValidationError[];
}

/** The body of a refusal whose reasons are meant for the agent. */
export interface ValidationProblem {
  extensions: { errors?: ValidationError[] };
}

/** Below the action service's address. */
export enum EmailActionRoute {
  /**
   * Values are marked by braces here, not by the `:name` form of `Endpoint`. With the `mailId` 42,
   * `/email/{mailId}/reply` becomes `/email/42/reply`.
   */
  AssignmentComplete = '/assignment/{bindingId}/complete',
  EmailReleaseToArchive = '/email/{mailId}/releaseToArchive',
  EmailReleaseToQueue = '/email/{mailId}/releaseToQueue',
  EmailSendReply = '/email/{mailId}/reply',
  EmailSendForward = '/email/{mailId}/forward',
  EmailSendNew = '/email/send',
  EmailResume = '/email/{mailId}/resume',
  /**
   * Body, subject and each kind of recipient have a route of their own, so a change of subject and
   * recipients takes several requests, and one of them can fail alone.
   */
  EmailDraftBody = '/email/draft/{draftId}/body',
  EmailDraftSubject = '/email/draft/{draftId}/subject',
  EmailDraftTo = '/email/draft/{draftId}/to',
  EmailDraftCc = '/email/draft/{draftId}/cc',
  EmailDraftBcc = '/email/draft/{draftId}/bcc',
  CreateReplyDraft = '/email/{mailId}/createReplyDraft',
  CreateForwardDraft = '/email/{mailId}/createForwardDraft',
  CreateSendNewEmailDraft = '/email/createOutgoingDraft',
  DeleteDraft = '/email/draft/{draftId}',
  CreateAttachment = '/email/draft/{draftId}/attachment',
  DeleteAttachment = '/email/draft/{draftId}/attachment/{attachmentId}',
  ValidateEmailAddress = '/validation/emails',
  EmailSuspend = '/email/{mailId}/suspend',
}

export enum EmailOdataEntitySet {
  EmailMessage = 'EmailMessage',
  SuspendedEmail = 'SuspendedEmail',
  IncomingEmail = 'IncomingEmail',
  EmailTemplate = 'EmailTemplate',
  ClientSettings = 'ClientSettings',
  AgentSettings = 'AgentSettings',
  Queue = 'Queue',
  EmailDraft = 'EmailDraft',
}
