/*
 * Gives the program one set of e-mail operations on top of the action, query and file-storage
 * APIs. Apart from updateDraft and abortUpload, the entries go through `operation`, which logs a
 * failure and rethrows it as a plain object with the answer's status. Validation problems are no
 * failures in that sense: they come back as results. Steps that belong together, such as creating
 * a draft and reading it, share one correlation id. Nothing is cached here, so questions about a
 * draft's present content are answered by reading it again.
 */
import type {
  AttachmentDescriptor,
  BackendEmailDraft,
  ValidationError,
  ValidationProblem,
} from '#shared/contact-center/email';
import { getRecordKeys } from '#shared/values/records';
import {
  type AddressVerdict,
  type AttachmentListItem,
  AttachmentUploadState,
  appLogger,
  type DraftFields,
  type DraftHeaderName,
  type EmailAddress,
  type EmailAssignment,
  type EmailDraft,
  type EmailPriority,
  type ValidationResult,
} from '../../model';
import { EmailActionApi, isValidationProblem } from './action-api';
import { EmailFileStorageApi } from './file-storage-api';
import { bodyOf } from './http-provider';
import { EmailOdataApi, type SuspendedEmailsQuery, toAttachment } from './odata-api';

/**
 * Null, undefined and an empty list all count as valid. One error with the message "Too long"
 * gives { invalid: true, errorMessages: ["Too long"] }.
 */
export function toValidationResult(errors?: ValidationError[] | null): ValidationResult {
  return !errors?.length ? { invalid: false } : { invalid: true, errorMessages: errors.map(({ message }) => message) };
}

/** Nothing when the service did as it was asked. A refusal need not name a reason. */
const refusalIn = (problem: ValidationProblem | undefined) => problem && toValidationResult(problem.extensions?.errors);

/**
 * Turns the backend's nullable lists into arrays, so that callers can iterate without checks.
 * Attachments of a stored draft are shown as uploaded at 100 percent, and their listItemId equals
 * the attachmentId, which getAttachmentIds relies on. The extension is appended as it stands:
 * "report" and ".pdf" give "report.pdf", and no dot is added where it is lacking.
 */
export function mapEmailDraft(draft: BackendEmailDraft) {
  const attachments = (draft.attachments ?? []).map(toAttachment).map(
    ({ attachmentId, fileName, fileExtension, mimeType, size, slot }): AttachmentListItem => ({
      attachmentId,
      listItemId: attachmentId,
      fileInfo: { name: fileName, fileExtension, mimeType, size, fullFileName: fileName + (fileExtension ?? '') },
      slot,
      uploadInfo: { attachmentId, type: AttachmentUploadState.Uploaded, loadedPercent: 100 },
    }),
  );
  // A sender without an address is shown by name, so that the agent can see and replace it.
  const to = (draft.to ?? []).map((sender) => ({ ...sender, address: sender.address || sender.name || '' }));
  // The draft is spread first, so that the filled-in lists replace its nullable ones.
  return { ...draft, to, cc: draft.cc ?? [], bcc: draft.bcc ?? [], attachments };
}

/**
 * The count is of further attempts after the first, so 3 allows four calls in all.
 */
interface Retries {
  retryCount: number;
  retryIntervalMs: number;
}

/**
 * Attempts run one after another, and whatever fails is tried again. The last failure is rethrown
 * unchanged, because `operation` still has to read the status and body from it.
 */
async function withRetries<Result>(
  operation: () => Promise<Result>,
  { retryCount, retryIntervalMs }: Retries,
): Promise<Result> {
  for (let left = retryCount; ; left--) {
    try {
      // The await keeps a rejection inside this try block. Returning the bare promise would skip
      // the catch, and nothing would be retried.
      return await operation();
    } catch (failure) {
      if (left <= 0) throw failure;
      await new Promise((resolve) => setTimeout(resolve, retryIntervalMs));
    }
  }
}

/** A failure is logged, and raised as the service's error body with the answer's status. Neither if no answer came. */
function operation<Args extends unknown[], Result>(failureText: string, run: (...args: Args) => Promise<Result>) {
  return async (...args: Args): Promise<Result> => {
    try {
      return await run(...args);
    } catch (failure) {
      // Undefined when the failure is no Response or its body no JSON. Spreading undefined below
      // adds nothing, so the thrown object then holds just the status.
      const contents = await bodyOf(failure);
      appLogger.error({ logContext: 'Email', message: failureText, contents });
      // The status comes last and so wins over a field of that name in the body. Callers catch a
      // plain object here, not an Error.
      throw { ...(contents as object), status: failure instanceof Response ? failure.status : undefined };
    }
  };
}

/**
 * The inner await finishes first: creation yields the draft's id, and only then can the draft be
 * read. A failed creation therefore sends no read.
 */
async function createAndRead(create: (correlationId: string) => Promise<string>) {
  const correlationId = crypto.randomUUID();
  return mapEmailDraft(await EmailOdataApi.getEmailDraft(await create(correlationId), correlationId));
}

/** Whether the service says so itself: where the way to it is broken, everything is missing. */
async function isGone(read: () => Promise<unknown>): Promise<boolean> {
  try {
    await read();
    return false;
  } catch (failure) {
    // Other statuses, such as 500, and network failures say nothing about the item, so they are
    // passed on and may be retried by the caller.
    if (!(failure instanceof Response && [404, 409].includes(failure.status))) throw failure;
    // This request names no item. If it fails too, its failure is thrown and the item is not
    // reported as gone.
    await EmailOdataApi.getAgentEmailSettings();
    return true;
  }
}

const getAttachmentIds = async (draftId: string) =>
  mapEmailDraft(await EmailOdataApi.getEmailDraft(draftId)).attachments.map(({ listItemId }) => listItemId);

/** Thrown when some fields of a draft were not stored. The others were. */
export class DraftUpdateFailure extends Error {
  /**
   * Holds the values that were not stored, not error messages, so that a caller can send them
   * again. The htmlBody can be among them.
   */
  constructor(readonly emailHeadersErrors: Partial<DraftFields>) {
    super('Updating email draft is failed');
  }
}

/**
 * Sends one request per changed field, all at once under one correlation id. If htmlBody fails and
 * another field succeeds, the other stays stored and the thrown failure carries just htmlBody.
 * Without changes nothing is sent and the result is empty.
 */
async function updateDraft(draftId: string, changes: Partial<DraftFields>) {
  const correlationId = crypto.randomUUID();
  const verdicts: Partial<Record<DraftHeaderName, ValidationResult>> = {};
  const failed: Partial<DraftFields> = {};
  // Each callback catches its own failure, so this waits for all fields instead of stopping at the
  // first that fails.
  await Promise.all(
    getRecordKeys(changes as DraftFields).map(async (field) => {
      try {
        const answer = await EmailActionApi.updateDraft(draftId, field, changes[field], correlationId);
        // A stored header gets a verdict even when it is valid, namely { invalid: false }. The
        // body has no verdict.
        if (field !== 'htmlBody') verdicts[field] = toValidationResult(answer?.validationErrors);
      } catch {
        Object.assign(failed, { [field]: changes[field] });
      }
    }),
  );
  if (Object.keys(failed).length === 0) return verdicts;
  const failure = new DraftUpdateFailure(failed);
  appLogger.error({ logContext: 'Email', message: failure.message });
  throw failure;
}

/** The workers' only door to the e-mail services. */
export const emailService = {
  getAgentEmailSettings: operation('Getting agent email settings is failed', EmailOdataApi.getAgentEmailSettings),
  getClientEmailSettings: operation('Getting client email settings is failed', EmailOdataApi.getClientEmailSettings),

  getAssignedEmail: operation('Getting assigned email is failed', async ({ BindingId, MailId }: EmailAssignment) => {
    const correlationId = crypto.randomUUID();
    // The assignment is confirmed before the mail is read, and a failed confirmation ends the
    // operation.
    await EmailActionApi.confirmAssignment(BindingId, correlationId);
    return EmailOdataApi.getEmail(MailId ?? '', correlationId);
  }),
  getResumedEmail: operation(
    'Resume email is failed',
    async (mailId: string, retries: Retries = { retryCount: 3, retryIntervalMs: 10_000 }) => {
      const correlationId = crypto.randomUUID();
      // Stays outside the retries: the mail is resumed once, and only the reading is repeated, by
      // default up to three more times at intervals of ten seconds.
      await EmailActionApi.resumeEmail(mailId, correlationId);
      return withRetries(() => EmailOdataApi.getEmail(mailId, correlationId), retries);
    },
  ),
  getSuspendedEmails: operation('Getting suspended emails is failed', (query: SuspendedEmailsQuery = {}) =>
    EmailOdataApi.getSuspendedEmails(query),
  ),
  getLastKnownEmailQueueInfo: operation('Getting last known queue is failed', EmailOdataApi.getLastKnownEmailQueueInfo),

  getReplyEmailDraft: operation('Getting email draft is failed', (mailId: string) =>
    createAndRead((id) => EmailActionApi.createReplyEmailDraft(mailId, id)),
  ),
  getForwardEmailDraft: operation('Getting email draft is failed', (mailId: string) =>
    createAndRead((id) => EmailActionApi.createForwardEmailDraft(mailId, id)),
  ),
  getSendNewEmailDraft: operation('Getting email draft is failed', () =>
    createAndRead(EmailActionApi.createSendNewEmailDraft),
  ),
  updateDraft,
  isDraftGone: operation('Looking for an email draft is failed', (draftId: string) =>
    withRetries(() => isGone(() => EmailOdataApi.getEmailDraft(draftId)), { retryCount: 3, retryIntervalMs: 1000 }),
  ),
  deleteEmailDraft: operation('Deleting email draft is failed', EmailActionApi.deleteEmailDraft),
  validateEmailAddresses: operation('Validation email addresses is failed', (addresses: EmailAddress[]) => {
    const correlationId = crypto.randomUUID();
    const verdictOn = async (address: EmailAddress): Promise<AddressVerdict> => {
      const { validationErrors } = await EmailActionApi.validateEmailAddress(address, correlationId);
      return { entityId: address.address, ...toValidationResult(validationErrors) };
    };
    // Verdicts keep the order of the addresses. A single failed request fails the whole check, and
    // an empty list gives an empty result without a request.
    return Promise.all(addresses.map(verdictOn));
  }),
  getEmailTemplates: operation('Getting email templates is failed', EmailOdataApi.getEmailTemplates),
  getEmailTemplateContent: operation('Getting email template content is failed', EmailOdataApi.getEmailTemplateContent),

  sendReplyEmail: operation('Sending email reply is failed', ({ draftId }: EmailDraft, mailId: string) =>
    EmailActionApi.sendReply(mailId, draftId).then(refusalIn),
  ),
  sendForwardEmail: operation('Sending email forward is failed', ({ draftId }: EmailDraft, mailId: string) =>
    EmailActionApi.sendForward(mailId, draftId).then(refusalIn),
  ),
  sendNewEmail: operation('Sending new email is failed', ({ draftId }: EmailDraft) =>
    EmailActionApi.sendEmail(draftId).then(refusalIn),
  ),

  uploadAttachment: operation(
    'Uploading attachment is failed',
    async (draftId: string, descriptor: AttachmentDescriptor, file: File) => {
      // A slot must be granted before the file can be sent. If a validation problem comes instead,
      // it is returned and no upload starts. uploadFile returns at once, so a later upload failure
      // reaches the reader of `progress`, not this wrapper.
      const slot = await EmailActionApi.createAttachment(draftId, descriptor);
      return isValidationProblem(slot)
        ? toValidationResult(slot.extensions?.errors)
        : EmailFileStorageApi.uploadFile(file, slot);
    },
  ),
  getAttachmentIds: operation('Getting the attachments of an email draft is failed', getAttachmentIds),
  abortUpload: EmailFileStorageApi.abortUpload,
  deleteAttachment: operation('Deleting attachment is failed', async (draftId: string, attachmentId: string) => {
    // Stops an upload that is still running before its attachment is deleted. It does nothing when
    // none runs under this id.
    EmailFileStorageApi.abortUpload(attachmentId);
    try {
      await EmailActionApi.deleteAttachment(draftId, attachmentId);
    } catch (failure) {
      // Only the draft tells whether the file would still go out.
      if ((await getAttachmentIds(draftId)).includes(attachmentId)) throw failure;
    }
  }),
  downloadAttachment: operation('Downloading attachment is failed', EmailActionApi.downloadAttachment),

  isEmailGone: operation('Looking for an email is failed', (mailId: string) =>
    isGone(() => EmailOdataApi.getEmail(mailId)),
  ),
  releaseToArchive: operation('Release email to archive is failed', EmailActionApi.releaseToArchive),
  suspendEmail: operation('Suspend email is failed', (mailId: string, dueDate: string) =>
    EmailActionApi.suspendEmail(mailId, dueDate).then(refusalIn),
  ),
  getEmailQueues: operation('Getting queues is failed', EmailOdataApi.getEmailQueues),
  sendEmailToQueue: operation(
    'Send email to queue is failed',
    (mailId: string, queueId: number | null, priority: EmailPriority) =>
      EmailActionApi.sendEmailToQueue(mailId, queueId, priority).then(refusalIn),
  ),
};
