/*
 * Registers the routes with which an agent works on e-mails, from confirming, suspending and
 * handing on to writing and sending drafts. Each request is first admitted, which yields the
 * agent, the mailroom and the path values, and then goes to its entry in the actions table. The
 * actions find e-mails and drafts through the mailroom, which refuses those that are not the
 * agent's. Edits to recipients and subject are stored even when they draw validation errors;
 * sending checks the whole draft again and refuses it if an error is left.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import * as v from 'valibot';
import {
  type AttachmentUploadSlot,
  EmailActionRoute,
  type EmailAddress,
  EmailPriority,
  SuspendedBy,
  type ValidationAnswer,
  type ValidationError,
} from '#shared/contact-center/email';
import { found, Refusal } from '../../http/refusal';
import type { State } from '../../state';
import { createDraft, type Draft } from './mail';
import { admit, type EmailRequest, Problem, problem } from './requests';
import { largestFile } from './storage';

const longestSubject = 255;
const address = v.object({ address: v.string(), name: v.optional(v.string()) });

/**
 * Gives a list of one error or of none, so that checks can be spread and flat-mapped into one list
 * without further conditions.
 */
const when = (isWrong: boolean, errorCode: string, message: string): ValidationError[] =>
  isWrong ? [{ errorCode, message }] : [];

/**
 * The extra pattern asks for a dot in the domain, which rfcEmail alone doesn't: it would accept a
 * bare localhost after the @.
 */
const addressErrors = ({ address }: EmailAddress) =>
  when(
    !v.is(v.pipe(v.string(), v.rfcEmail(), v.regex(/@.+\../)), address),
    'InvalidAddress',
    `${address} is not a valid e-mail address.`,
  );

const subjectErrors = (subject: string) =>
  when(subject.length > longestSubject, 'SubjectTooLong', `A subject can have ${longestSubject} characters at most.`);

/**
 * A valid input is answered with an empty object, not with an empty list of errors.
 */
const verdict = (errors: ValidationError[]): ValidationAnswer =>
  errors.length > 0 ? { validationErrors: errors } : {};

const draftIn = ({ mailroom, agent, path }: EmailRequest) => mailroom.draftOf(agent, path.draftId);
const mailIn = ({ mailroom, agent, path }: EmailRequest) => mailroom.heldBy(agent, path.mailId);

/**
 * A reply or forward needs an e-mail that the agent holds confirmed. A new one skips that lookup
 * and has no mail.
 */
const begin = (kind: Draft['kind']) => (request: EmailRequest) => {
  const draft = createDraft(kind, request.agent, kind === 'new' ? undefined : mailIn(request));
  request.mailroom.drafts.set(draft.id, draft);
  return draft.id;
};

const setRecipients =
  (header: 'to' | 'cc' | 'bcc') =>
  (request: EmailRequest): ValidationAnswer => {
    const recipients = request.body(v.array(address));
    // Stored before the check, so the draft keeps what the agent entered, wrong addresses
    // included.
    draftIn(request)[header] = recipients;
    return verdict(recipients.flatMap(addressErrors));
  };

const send = (kind: Draft['kind']) => (request: EmailRequest) => {
  const { mailroom, agent, body } = request;
  const draft = mailroom.draftOf(agent, body(v.object({ draftId: v.string() })).draftId);
  // A reply draft can't leave through the forward route, and a draft tied to an e-mail leaves only
  // through that e-mail. For such a draft, mailIn also refuses if the agent no longer holds the
  // e-mail.
  if (draft.kind !== kind || (draft.mail && draft.mail !== mailIn(request))) {
    throw new Refusal(409, 'That draft was made for something else.');
  }
  // Collects all errors and doesn't stop at the first: a draft with no recipient and a subject of
  // 256 characters gives two. Someone in cc or bcc doesn't make up for an empty "to".
  const errors = [
    ...when(draft.to.length === 0, 'RecipientRequired', 'The e-mail has no recipient.'),
    ...[...draft.to, ...draft.cc, ...draft.bcc].flatMap(addressErrors),
    ...subjectErrors(draft.subject),
    ...draft.files.flatMap(({ name, content }) => when(!content, 'AttachmentMissing', `${name} is not uploaded.`)),
  ];
  if (errors.length > 0) throw new Problem(errors);
  // Once it has left the drafts, draftOf no longer finds it, so it can be neither changed nor sent
  // a second time.
  mailroom.drafts.delete(draft.id);
  mailroom.outbox.push(draft);
};

/**
 * The key type demands an action for each route name, so a new route without one doesn't compile.
 * What an action returns becomes the answer, hence the void at DeleteDraft: the boolean from the
 * map would otherwise be sent.
 */
const actions: Record<keyof typeof EmailActionRoute, ['POST' | 'PUT' | 'DELETE', (request: EmailRequest) => unknown]> =
  {
    AssignmentComplete: ['POST', ({ mailroom, agent, path }) => mailroom.confirm(agent, path.bindingId)],
    EmailReleaseToArchive: ['POST', (request) => request.mailroom.archive(mailIn(request))],
    EmailResume: ['POST', ({ mailroom, agent, path }) => mailroom.resume(agent, path.mailId)],
    EmailReleaseToQueue: ['POST', releaseToQueue],
    EmailSuspend: ['POST', suspend],

    CreateReplyDraft: ['POST', begin('reply')],
    CreateForwardDraft: ['POST', begin('forward')],
    CreateSendNewEmailDraft: ['POST', begin('new')],
    DeleteDraft: ['DELETE', (request) => void request.mailroom.drafts.delete(draftIn(request).id)],
    EmailDraftTo: ['PUT', setRecipients('to')],
    EmailDraftCc: ['PUT', setRecipients('cc')],
    EmailDraftBcc: ['PUT', setRecipients('bcc')],
    EmailDraftSubject: ['PUT', setSubject],
    EmailDraftBody: ['PUT', setBody],
    CreateAttachment: ['POST', createAttachment],
    DeleteAttachment: ['DELETE', deleteAttachment],
    ValidateEmailAddress: ['PUT', ({ body }) => verdict(addressErrors(body(address)))],

    EmailSendReply: ['POST', send('reply')],
    EmailSendForward: ['POST', send('forward')],
    EmailSendNew: ['POST', send('new')],
  };

function releaseToQueue({ mailroom, agent, path, body }: EmailRequest): void {
  // Unlike mailIn this accepts an e-mail that is only offered, so an agent can hand it on without
  // confirming it first.
  const mail = mailroom.assignedTo(agent, path.mailId);
  const { queueId, priority } = body(v.object({ queueId: v.number(), priority: v.enum(EmailPriority) }));
  const queue = mailroom.queues.find(({ id }) => id === queueId);
  if (!queue) throw problem('QueueNotFound', 'That queue no longer takes e-mails.');
  mailroom.handOn(mail, agent, queue, priority);
}

function suspend(request: EmailRequest): void {
  const dueAt = new Date(request.body(v.object({ dueDate: v.pipe(v.string(), v.isoTimestamp()) })).dueDate);
  // A leap year has 366 days, so a date one year ahead stays within the 367.
  if (dueAt.getTime() - Date.now() > 367 * 86_400_000)
    throw problem('DueDateTooLate', 'An e-mail can be suspended for a year at most.');
  request.mailroom.suspend(mailIn(request), request.agent, SuspendedBy.User, dueAt);
}

function setSubject(request: EmailRequest): ValidationAnswer {
  const subject = request.body(v.string());
  draftIn(request).subject = subject;
  return verdict(subjectErrors(subject));
}

function setBody(request: EmailRequest): void {
  draftIn(request).htmlBody = request.body(v.string());
}

/**
 * Takes only the description of a file. It joins the draft without content, and the client uploads
 * that to the returned location. Until then, send answers with AttachmentMissing.
 */
function createAttachment(request: EmailRequest): AttachmentUploadSlot {
  const {
    contentLength: size,
    contentType: type,
    resourceName: name,
  } = request.body(
    v.object({
      contentLength: v.pipe(v.number(), v.maxValue(largestFile)),
      contentType: v.string(),
      resourceName: v.string(),
    }),
  );
  if (/\.(exe|bat|cmd|scr)$/i.test(name)) throw problem('FileTypeNotAllowed', 'Programs can’t be attached.');
  const file = { id: randomUUID(), name, type, size };
  draftIn(request).files.push(file);
  return { attachmentId: file.id, put: request.locationOf(file) };
}

function deleteAttachment(request: EmailRequest): void {
  const { files } = draftIn(request);
  const file = found(
    files.find(({ id }) => id === request.path.attachmentId),
    'attachment',
  );
  // Changes the draft's own list in place. A forward draft started with a copy of the list, so the
  // original e-mail keeps its attachments.
  files.splice(files.indexOf(file), 1);
}

export function addActionRoutes(app: FastifyInstance, state: State): void {
  // Route templates write a parameter as {draftId}, Fastify expects :draftId.
  for (const [name, [method, act]] of Object.entries(actions)) {
    app.route({
      method,
      url: EmailActionRoute[name as keyof typeof actions].replace(/\{(\w+)\}/g, ':$1'),
      bodyLimit: 32_000_000,
      handler: (request, reply) => {
        const answer = act(admit(state, request));
        // Only undefined gives a 204. The empty object of a passed validation goes out with 200.
        return reply.code(answer === undefined ? 204 : 200).send(answer);
      },
    });
  }
}
