/*
 * Answers the reading requests of the e-mail client, whose paths and options follow OData. One
 * catch-all route admits the request, finds the resource whose pattern fits the path, and passes
 * on the captured id and the parsed options. The answers are put together from the mailroom for
 * the agent who asks, and nothing is changed on the way.
 */
import { parse } from 'node:path';
import type { FastifyInstance } from 'fastify';
import {
  type AgentEmailSettings,
  type BackendAttachment,
  type BackendEmail,
  type BackendEmailDraft,
  type ClientEmailSettings,
  type EmailAddress,
  type EmailQueue,
  MailTrackingMode,
  OutgoingEmailPermission,
  type SuspendedEmail,
} from '#shared/contact-center/email';
import { found, Refusal } from '../../http/refusal';
import type { State } from '../../state';
import type { Queue } from '../center/queue';
import { type Mail, ownAddress, type StoredFile } from './mail';
import { parseQueryOptions, type QueryOptions } from './query-options';
import { admit, type EmailRequest } from './requests';
import { templatesOf } from './samples';

const agentSettings: AgentEmailSettings = { allowRoutingToSuspendedEmails: true, allowSendToQueues: true };

const clientSettings: ClientEmailSettings = {
  companyId: 4100,
  emailQueuesEnabled: true,
  mailMainSubjectSelectionMandatory: false,
  mailResolutionSelectionMandatory: false,
  mailSenderTypeSelectionMandatory: false,
  mailTrackingMode: MailTrackingMode.Optional,
  outgoingEmailAllowed: OutgoingEmailPermission.Allowed,
  outgoingEmailApprovalRequired: false,
};

const asQueue = ({ id, name }: Queue): EmailQueue => ({ queueId: id, queueName: name });

function asAttachment({ locationOf }: EmailRequest, file: StoredFile): BackendAttachment {
  // A missing name becomes null, since an undefined field would vanish from the JSON.
  const { id: attachmentId, name: fileName = null, type: mimeType, size } = file;
  return { attachmentId, fileName, mimeType, size, slot: { get: locationOf(file) } };
}

function message(request: EmailRequest, mailId: string): BackendEmail {
  const mail = request.mailroom.heldBy(request.agent, mailId);
  // Whether an e-mail is answered is not stored with it but read from the outbox. A reply that is
  // still a draft therefore doesn't count.
  const sent = request.mailroom.outbox.filter((draft) => draft.mail === mail).map(({ kind }) => kind);
  // Only one of the two bodies is filled: plain text leaves htmlBody out, HTML leaves textBody
  // empty. An e-mail that came as Bcc shows no recipient, because its header wouldn't name this
  // one.
  return {
    mailId,
    sent: mail.sentAt.toISOString(),
    subject: mail.subject,
    textBody: mail.format === 'text' ? mail.body : '',
    htmlBody: mail.format === 'html' ? mail.body : undefined,
    from: [mail.from],
    to: mail.isBcc ? [] : [ownAddress],
    carbonCopy: [],
    blindCarbonCopy: [],
    replyTo: [],
    attachments: mail.files.map((file) => asAttachment(request, file)),
    attachmentCount: mail.files.length,
    canForward: true,
    canReply: true,
    isReplied: sent.includes('reply'),
    isForwarded: sent.includes('forward'),
  };
}

function draft(request: EmailRequest, draftId: string): BackendEmailDraft {
  const { to, cc, bcc, subject, htmlBody, files } = request.mailroom.draftOf(request.agent, draftId);
  const attachments = files.map((file) => {
    const attachment = asAttachment(request, file);
    if (!file.name) return attachment;
    // "report.final.pdf" is split into "report.final" and ".pdf". The cut is counted from the full
    // length because an extension can be empty: slice(0, -0) would then return an empty name.
    const { ext } = parse(file.name);
    return { ...attachment, fileName: file.name.slice(0, file.name.length - ext.length), fileExtension: ext };
  });
  // A header without addresses is answered with null, not with an empty list.
  const listed = (addresses: EmailAddress[]) => (addresses.length > 0 ? addresses : null);
  return { draftId, to: listed(to), cc: listed(cc), bcc: listed(bcc), subject, htmlBody, attachments };
}

function asSuspended({ id: mailId, subject, from, isBcc, queue, suspension }: Mail, expand: string[]): SuspendedEmail {
  // The queue is part of incomingEmail, so it reaches the answer only if expand lists both paths.
  // The id of the queue comes with incomingEmail in either case.
  const lastQueue = expand.includes('incomingEmail/lastQueue') ? asQueue(queue) : undefined;
  const to = isBcc ? null : ownAddress.address;
  const incoming = { mailId, subject, from: from.address, to, lastQueueId: queue.id, lastQueue };
  return {
    mailId,
    dueDateUtc: suspension?.dueAt.toISOString(),
    suspendedDateUtc: suspension?.at.toISOString(),
    suspendedReason: suspension?.by,
    incomingEmail: expand.includes('incomingEmail') ? incoming : undefined,
  };
}

function suspended({ mailroom, agent }: EmailRequest, { count, top, expand, orderBy }: QueryOptions) {
  if (orderBy && orderBy.property !== 'dueDateUtc') throw new Refusal(400, 'Only dueDateUtc can order this.');
  const all = mailroom.suspendedFor(agent).map((mail) => asSuspended(mail, expand));
  // ISO times in UTC sort as text in the order of time, so no dates need parsing. The direction is
  // a factor, and a negative one turns the order round.
  if (orderBy) all.sort((one, other) => orderBy.direction * `${one.dueDateUtc}`.localeCompare(`${other.dueDateUtc}`));
  // The count is taken before the cut: with three suspended e-mails and a top of 2, it is 3 while
  // two are listed. Without a top, slice returns them all.
  return { '@odata.count': count ? all.length : undefined, value: all.slice(0, top) };
}

/**
 * The patterns cover the whole path and don't overlap, so their order is free; a new one must keep
 * to that or stand before the wider one. The first group captures the id. Where heldBy stands
 * before &&, it is there for its refusal, as the e-mail it returns is always truthy. The list of
 * templates leaves out their content, which has a resource of its own.
 */
const resources: [RegExp, (request: EmailRequest, id: string, options: QueryOptions) => object][] = [
  [/^AgentSettings$/, () => agentSettings],
  [/^ClientSettings$/, () => clientSettings],
  [/^EmailMessage\/([^/]+)$/, message],
  [/^EmailDraft\/([^/]+)$/, draft],
  [/^SuspendedEmail\/?$/, (request, _id, options) => suspended(request, options)],
  [
    /^SuspendedEmail\/GetLastKnownQueue\(mailId='(.+)'\)$/,
    ({ mailroom, agent }, id) =>
      asQueue(
        found(
          mailroom.suspendedFor(agent).find((mail) => mail.id === id),
          'suspended e-mail',
        ).queue,
      ),
  ],
  [
    /^IncomingEmail\/GetQueuesToRoute\(mailId='(.+)'\)$/,
    ({ mailroom, agent }, id) => mailroom.heldBy(agent, id) && { value: mailroom.queues.map(asQueue) },
  ],
  [
    /^EmailMessage\/([^/]+)\/GetEmailTemplates\(\)$/,
    ({ mailroom, agent }, id) =>
      mailroom.heldBy(agent, id) && { value: templatesOf(agent).map(({ content: _, ...listed }) => listed) },
  ],
  [
    /^EmailTemplate\/([^/]+)\/GetContent\(\)$/,
    ({ agent }, id) => ({
      content: found(
        templatesOf(agent).find((known) => known.id === id),
        'template',
      ).content,
    }),
  ],
];

export function addQueryRoutes(app: FastifyInstance, state: State): void {
  app.get<{ Params: { '*': string } }>('/*', async (request) => {
    const path = request.params['*'];
    const admitted = admit(state, request);
    const [pattern, answer] = found(
      resources.find(([known]) => known.test(path)),
      'resource',
    );
    // The URL of a request has no host, so the origin serves as a base for parsing it.
    // searchParams decodes names and values, and the parser gets them joined again as plain text,
    // such as $top=2&$count=true.
    const query = [...new URL(request.url, state.origin).searchParams].map((pair) => pair.join('=')).join('&');
    // Patterns without a group, such as the one for AgentSettings, capture nothing, so their id is
    // empty and goes unused.
    return answer(admitted, pattern.exec(path)?.[1] ?? '', parseQueryOptions(query));
  });
}
