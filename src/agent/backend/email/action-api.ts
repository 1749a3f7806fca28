/*
 * Sends the commands of the e-mail channel: assignments, releases, drafts, attachments and
 * sending. Paths are built from route templates, and the requests go through the shared e-mail
 * provider, apart from the download of an attachment. Commands that can be refused for their
 * content resolve with a validation problem, while their other failures reject. A caller must
 * therefore look at the resolved value as well as catch errors.
 */
import {
  type AttachmentDescriptor,
  type AttachmentUploadSlot,
  EmailActionRoute,
  type ValidationAnswer,
  type ValidationProblem,
} from '#shared/contact-center/email';
import {
  type DraftFields,
  type EmailAddress,
  type EmailAttachment,
  type EmailPriority,
  saveResponseAsFile,
  sessionCookieNames,
} from '../../model';
import { bodyOf, correlationIdHeader, EmailHttpProvider, succeeded } from './http-provider';

/**
 * Keyed by the draft's fields, so a field added to DraftFields won't compile until it has a route
 * here.
 */
const draftRoutes: Record<keyof DraftFields, EmailActionRoute> = {
  to: EmailActionRoute.EmailDraftTo,
  carbonCopy: EmailActionRoute.EmailDraftCc,
  blindCarbonCopy: EmailActionRoute.EmailDraftBcc,
  subject: EmailActionRoute.EmailDraftSubject,
  htmlBody: EmailActionRoute.EmailDraftBody,
};

export function getActionUrl(template: EmailActionRoute, ...values: (string | null | undefined)[]): string {
  // Values fill the placeholders from left to right, so their order must follow the template. A
  // null or undefined value is used up but leaves its placeholder standing: '/{a}/{b}' with null
  // and 'x y' gives '/{a}/x%20y'.
  return template.replace(/\{\w+\}/g, (placeholder) => {
    const value = values.shift();
    return value == null ? placeholder : encodeURIComponent(value);
  });
}

/**
 * The extensions member alone marks a problem, so this also tells a problem from an upload slot in
 * the answer of createAttachment.
 */
export function isValidationProblem(body: unknown): body is ValidationProblem {
  return typeof body === 'object' && body !== null && 'extensions' in body;
}

/**
 * A failure that carries a validation problem becomes a normal result. For the rest the original
 * failure is thrown, not the body, so its details stay available to the caller.
 */
async function getValidationProblemOrError(failure: unknown): Promise<ValidationProblem> {
  const body = await bodyOf(failure);
  if (isValidationProblem(body)) return body;
  throw failure;
}

async function send(method: string, url: string, body?: unknown, correlationId?: string): Promise<Response> {
  // The provider is fetched for each request and not kept in this module.
  const provider = EmailHttpProvider.getInstance(sessionCookieNames.emailUrl);
  return provider.sendRequest(method, { url, body, headers: correlationIdHeader(correlationId) });
}

/**
 * Resolves with undefined on success and with the problem on a refusal. The second argument of
 * then handles only a failed send.
 */
const postOrProblem = (url: string, body: object) =>
  send('POST', url, body).then(() => undefined, getValidationProblemOrError);

/**
 * The answer is read as plain text and not as JSON, and that text is the result.
 */
const createDraft = async (url: string, correlationId?: string) =>
  (await send('POST', url, undefined, correlationId)).text();

/** The commands of the e-mail channel. */
export const EmailActionApi = {
  async confirmAssignment(bindingId: string | null, correlationId?: string): Promise<void> {
    await send('POST', getActionUrl(EmailActionRoute.AssignmentComplete, bindingId), undefined, correlationId);
  },
  async releaseToArchive(mailId: string): Promise<undefined> {
    await send('POST', getActionUrl(EmailActionRoute.EmailReleaseToArchive, mailId));
  },
  async resumeEmail(mailId: string, correlationId?: string): Promise<void> {
    await send('POST', getActionUrl(EmailActionRoute.EmailResume, mailId), undefined, correlationId);
  },
  suspendEmail: (mailId: string, dueDate: string) =>
    postOrProblem(getActionUrl(EmailActionRoute.EmailSuspend, mailId), { dueDate }),
  sendEmailToQueue: (mailId: string, queueId: number | null, priority: EmailPriority) =>
    postOrProblem(getActionUrl(EmailActionRoute.EmailReleaseToQueue, mailId), { queueId, priority }),

  createReplyEmailDraft: (mailId: string, correlationId?: string) =>
    createDraft(getActionUrl(EmailActionRoute.CreateReplyDraft, mailId), correlationId),
  createForwardEmailDraft: (mailId: string, correlationId?: string) =>
    createDraft(getActionUrl(EmailActionRoute.CreateForwardDraft, mailId), correlationId),
  // This route is used as it stands, with no values to fill in.
  createSendNewEmailDraft: (correlationId?: string) =>
    createDraft(EmailActionRoute.CreateSendNewEmailDraft, correlationId),
  async deleteEmailDraft(draftId?: string): Promise<void> {
    await send('DELETE', getActionUrl(EmailActionRoute.DeleteDraft, draftId));
  },

  getUpdateDraftUrl: (draftId: string, field: keyof DraftFields) => getActionUrl(draftRoutes[field], draftId),
  async updateDraft(
    draftId: string,
    field: keyof DraftFields,
    value: unknown,
    correlationId?: string,
  ): Promise<ValidationAnswer | undefined> {
    // The value itself is the whole body, not wrapped in an object. A failed request rejects here
    // even when it carries a validation problem, unlike the send commands.
    const answer = await send('PUT', EmailActionApi.getUpdateDraftUrl(draftId, field), value, correlationId);
    // The answer for htmlBody is not read, so undefined means there is no validation result, not
    // that the body was found valid.
    return field === 'htmlBody' ? undefined : answer.json();
  },
  async validateEmailAddress(address: EmailAddress, correlationId?: string): Promise<ValidationAnswer> {
    return (await send('PUT', EmailActionRoute.ValidateEmailAddress, address, correlationId)).json();
  },

  sendReply: (mailId: string, draftId?: string) =>
    postOrProblem(getActionUrl(EmailActionRoute.EmailSendReply, mailId), { draftId }),
  sendForward: (mailId: string, draftId?: string) =>
    postOrProblem(getActionUrl(EmailActionRoute.EmailSendForward, mailId), { draftId }),
  sendEmail: (draftId?: string) => postOrProblem(EmailActionRoute.EmailSendNew, { draftId }),

  // The result is either an upload slot or a problem, and both arrive as a resolved value; test it
  // before using the slot.
  createAttachment: (
    draftId: string,
    descriptor: AttachmentDescriptor,
  ): Promise<AttachmentUploadSlot | ValidationProblem> =>
    send('POST', getActionUrl(EmailActionRoute.CreateAttachment, draftId), descriptor).then(
      (answer) => answer.json(),
      getValidationProblemOrError,
    ),
  async deleteAttachment(draftId: string, attachmentId: string): Promise<void> {
    // The draft's id must come first, as the values are matched to the placeholders by position.
    await send('DELETE', getActionUrl(EmailActionRoute.DeleteAttachment, draftId, attachmentId));
  },
  async downloadAttachment({ slot, fileName, mimeType }: EmailAttachment): Promise<void> {
    // Only the first header of the slot is used, and it goes along with the download. Without a
    // slot or a header nothing is fetched.
    const header = slot?.get.headers[0];
    if (!header) throw new Error('The attachment has no storage location.');
    // The file is fetched straight from its storage location, so the provider's headers are not
    // part of this request. The no-store setting keeps the attachment out of the browser's HTTP
    // cache.
    const answer = await fetch(slot.get.location, { headers: { [header.name]: header.value }, cache: 'no-store' });
    await saveResponseAsFile(succeeded(answer), fileName, mimeType);
  },
};
