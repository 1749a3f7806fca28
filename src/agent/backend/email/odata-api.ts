/*
 * Reads settings, mails, drafts, templates and queues from the OData service. Queries build a path
 * from an entity set and go through getJsonData, which looks up the provider anew for each request
 * and parses the answer. Failures are not caught here, so a caller receives the Response of a
 * refused request as the thrown value.
 */
import buildQuery from 'odata-query';
import {
  type BackendAttachment,
  type BackendEmail,
  type BackendEmailDraft,
  EmailOdataEntitySet,
} from '#shared/contact-center/email';
import {
  type AgentEmailSettings,
  type ClientEmailSettings,
  type EmailAttachment,
  type EmailMessage,
  type EmailQueue,
  type EmailTemplate,
  type SuspendedEmail,
  sessionCookieNames,
} from '../../model';
import { correlationIdHeader, EmailHttpProvider } from './http-provider';

export interface SuspendedEmailsQuery {
  top?: number;
  expand?: Record<string, { expand: string[] }>[];
  orderBy?: string;
}

/**
 * An undefined correlation id makes correlationIdHeader create a new one.
 */
async function getJsonData<Answer>(url: string, correlationId?: string): Promise<Answer> {
  const provider = EmailHttpProvider.getInstance(sessionCookieNames.emailODataUrl);
  return (await provider.sendRequest('GET', { url, headers: correlationIdHeader(correlationId) })).json();
}

/**
 * OData wraps a collection in an object, with the items under `value`.
 */
const getList = async <Item>(url: string) => (await getJsonData<{ value: Item[] }>(url)).value;

const entity = (set: EmailOdataEntitySet, id: string) => `/${set}/${encodeURIComponent(id)}`;

/**
 * An apostrophe ends a string literal in OData and encodeURIComponent leaves it as it is, so it is
 * doubled: the id a'b becomes mailId='a''b'.
 */
const functionOfMail = (set: EmailOdataEntitySet, name: string, mailId: string) =>
  `/${set}/${name}(mailId='${encodeURIComponent(mailId).replaceAll("'", "''")}')`;

/**
 * A missing name becomes an empty string and a missing size 0, so that names can be joined and
 * sizes added without checks.
 */
export const toAttachment = (file: BackendAttachment): EmailAttachment => ({
  ...file,
  fileName: file.fileName ?? '',
  size: file.size ?? 0,
});

/** The queries of the e-mail channel. */
export const EmailOdataApi = {
  getAgentEmailSettings: () => getJsonData<AgentEmailSettings>(`/${EmailOdataEntitySet.AgentSettings}`),
  getClientEmailSettings: () => getJsonData<ClientEmailSettings>(`/${EmailOdataEntitySet.ClientSettings}`),

  async getEmail(mailId: string, correlationId?: string): Promise<EmailMessage> {
    const url = entity(EmailOdataEntitySet.EmailMessage, mailId);
    const email = await getJsonData<BackendEmail>(url, correlationId);
    return { ...email, from: email.from ?? [], attachments: (email.attachments ?? []).map(toAttachment) };
  },
  getEmailDraft: (draftId: string, correlationId?: string) =>
    getJsonData<BackendEmailDraft>(entity(EmailOdataEntitySet.EmailDraft, draftId), correlationId),

  getEmailTemplates: (mailId: string) =>
    getList<EmailTemplate>(`${entity(EmailOdataEntitySet.EmailMessage, mailId)}/GetEmailTemplates()`),
  async getEmailTemplateContent(templateId: string): Promise<string> {
    const url = `${entity(EmailOdataEntitySet.EmailTemplate, templateId)}/GetContent()`;
    return (await getJsonData<{ content: string }>(url)).content;
  },

  async getSuspendedEmails(query: SuspendedEmailsQuery) {
    // `count` comes last, so that no query can switch off the total that is read from the answer
    // below.
    const url = `/${EmailOdataEntitySet.SuspendedEmail}/${buildQuery<unknown>({ ...query, count: true })}`;
    const answer = await getJsonData<{ '@odata.count': number; value: SuspendedEmail[] }>(url);
    return { count: answer['@odata.count'], emails: answer.value };
  },
  async getLastKnownEmailQueueInfo(mailId: string): Promise<EmailQueue> {
    const url = functionOfMail(EmailOdataEntitySet.SuspendedEmail, 'GetLastKnownQueue', mailId);
    const { queueId, queueName } = await getJsonData<EmailQueue>(url);
    // Copies just the two fields, so that other content of the answer, such as OData metadata,
    // does not reach the caller.
    return { queueId, queueName };
  },
  getEmailQueues: (mailId: string) =>
    getList<EmailQueue>(functionOfMail(EmailOdataEntitySet.IncomingEmail, 'GetQueuesToRoute', mailId)),
};
