/*
 * Keeps the e-mails, the drafts and what was sent, and leads each e-mail from queue to agent to
 * archive. The center does the queueing; an e-mail's interaction is the link to it and tells
 * whether the e-mail is offered or confirmed. Through playerOf the center asks which agent suits,
 * makes the offer and reports an agent who left. The lookups that take an agent refuse what isn't
 * theirs, so callers use them before they change anything.
 */
import { randomUUID } from 'node:crypto';
import type { SuspendedBy } from '#shared/contact-center/email';
import type { Party } from '#shared/service-api/records';
import { found, Refusal } from '../../http/refusal';
import type { Agent } from '../center/agent';
import type { Center } from '../center/center';
import type { Player } from '../center/interaction';
import type { Queue } from '../center/queue';
import type { Draft, Letter, Mail, StoredFile } from './mail';

const confirmationMs = 45_000;
/** What an agent hands on doesn't come straight back. */
const respiteMs = 60_000;

const customerOf = ({ from }: Mail): Party => ({
  id: from.address,
  displayName: from.name ?? from.address,
  phoneNumber: '',
});

/** The e-mails and drafts of the center. Who works on which is the center's to know. */
export class Mailroom {
  readonly mails = new Map<string, Mail>();
  readonly drafts = new Map<string, Draft>();
  readonly outbox: Draft[] = [];

  constructor(private readonly center: Center) {}

  /**
   * Filtered anew at each access, because the number of queues can change while the center runs.
   */
  get queues(): Queue[] {
    return this.center.queues.filter(({ type }) => type === 'Email');
  }

  add(letter: Letter, queue: Queue, sentAt = new Date()): Mail {
    const mail = { ...letter, id: randomUUID(), sentAt, queue };
    this.mails.set(mail.id, mail);
    return mail;
  }

  enqueue(mail: Mail, queue = mail.queue): void {
    // An e-mail that is already with the center moves with its present interaction. Only one
    // without, such as a new one, gets a fresh interaction.
    if (mail.interaction) this.center.requeue(mail.interaction, queue);
    else mail.interaction = this.center.enqueue(queue, customerOf(mail), this.playerOf(mail));
    mail.queue = queue;
  }

  confirm(agent: Agent, bindingId: string): void {
    const { interaction } = [...this.mails.values()].find((mail) => mail.bindingId === bindingId) ?? {};
    // A confirmation counts only while the e-mail is offered to this very agent. An unknown
    // binding, an offer that has since gone to someone else and a second confirmation are all
    // refused alike.
    const isOpen = interaction?.state === 'offered' && interaction.agent === agent;
    this.center.answer(found(isOpen ? interaction : undefined, 'open assignment'), agent);
  }

  /** Offered to the agent, or confirmed. */
  assignedTo(agent: Agent, mailId: string): Mail {
    const mail = found(this.mails.get(mailId), 'e-mail');
    if (mail.interaction?.agent !== agent) throw new Refusal(409, 'That e-mail is not assigned to this agent.');
    return mail;
  }

  heldBy(agent: Agent, mailId: string): Mail {
    const mail = this.assignedTo(agent, mailId);
    if (mail.interaction?.state !== 'active') throw new Refusal(409, 'The assignment is not confirmed.');
    return mail;
  }

  /**
   * A suspended e-mail has no interaction, so the suspension itself tells whose it is.
   */
  suspendedFor(agent: Agent): Mail[] {
    return [...this.mails.values()].filter(({ suspension }) => suspension?.agent === agent);
  }

  draftOf(agent: Agent, draftId: string): Draft {
    const draft = this.drafts.get(draftId);
    // Another agent's draft is treated just like one that doesn't exist.
    return found(draft?.agent === agent ? draft : undefined, 'draft');
  }

  fileOf(agent: Agent, fileId: string): StoredFile {
    // Offered e-mails count as well as confirmed ones. Those that are suspended have no
    // interaction, so their files are out of reach until the agent resumes them.
    const held = [...this.mails.values()].filter(({ interaction }) => interaction?.agent === agent);
    const written = [...this.drafts.values()].filter((draft) => draft.agent === agent);
    const files = [...held, ...written].flatMap(({ files }) => files);
    return found(
      files.find(({ id }) => id === fileId),
      'attachment',
    );
  }

  handOn(mail: Mail, agent: Agent, queue: Queue, priority: string): void {
    this.dropDrafts(mail);
    // Noted before the e-mail is queued, so that suits already knows who handed it on when the
    // center looks for an agent.
    Object.assign(mail, { priority, handedOn: { by: agent, at: Date.now() } });
    this.enqueue(mail, queue);
  }

  archive(mail: Mail): void {
    this.dropDrafts(mail);
    if (mail.interaction) this.center.end(mail.interaction);
    mail.interaction = undefined;
  }

  suspend(mail: Mail, agent: Agent, by: SuspendedBy, dueAt: Date, at = new Date()): void {
    // Ends the interaction and drops the drafts. The suspension noted next is what sets this
    // e-mail apart from an archived one.
    this.archive(mail);
    mail.suspension = { agent, by, at, dueAt };
  }

  resume(agent: Agent, mailId: string): void {
    const mail = found(
      this.suspendedFor(agent).find(({ id }) => id === mailId),
      'suspended e-mail',
    );
    // With the suspension gone, resuming a second time is refused. The e-mail begins directly with
    // its agent and doesn't pass through a queue.
    mail.suspension = undefined;
    mail.interaction = this.center.begin(agent, 'Email', customerOf(mail), this.playerOf(mail));
  }

  report() {
    // Gives the number of stored bytes in place of the content; it is undefined for a file that is
    // not uploaded yet.
    const describe = ({ id, kind, mail, to, cc, bcc, subject, htmlBody, files }: Draft) => ({
      ...{ id, kind, mailId: mail?.id, to, cc, bcc, subject, htmlBody },
      attachments: files.map(({ name, content }) => ({ name, storedBytes: content?.length })),
    });
    return {
      mails: [...this.mails.values()].map(({ id, subject, queue, priority, interaction, suspension }) => ({
        ...{ id, subject, priority, queue: queue.name, dueAt: suspension?.dueAt.toISOString() },
        state: interaction?.state ?? (suspension ? 'suspended' : 'archived'),
      })),
      drafts: [...this.drafts.values()].map(describe),
      outbox: this.outbox.map(describe),
    };
  }

  private dropDrafts(mail: Mail): void {
    // A Map allows deleting during the loop; the entries that are left are still visited. Sent
    // drafts are in the outbox and stay.
    for (const draft of this.drafts.values()) if (draft.mail === mail) this.drafts.delete(draft.id);
  }

  private playerOf(mail: Mail): Player {
    return {
      // Whoever handed the e-mail on 59 seconds ago is passed over, and after 60 seconds suits
      // again. Other agents are not held back.
      suits: (agent) =>
        agent.isAvailable && !(mail.handedOn?.by === agent && Date.now() - mail.handedOn.at < respiteMs),
      offer: (interaction, { session }) => {
        const BindingId = randomUUID();
        mail.bindingId = BindingId;
        const { id: QueueId, name: QueueName } = mail.queue;
        session?.tell('AgentHub', 'NotifyEmailAssigment', {
          BindingId,
          MailId: mail.id,
          QueueId,
          QueueName,
          SessionId: session.id,
        });
        // Takes an offer back after 45 seconds without confirmation. The binding is compared
        // because the e-mail may have been offered anew meanwhile: the timer of the earlier offer
        // must not cut the later one short.
        setTimeout(() => {
          if (mail.bindingId === BindingId && interaction.state === 'offered') this.center.requeue(interaction);
        }, confirmationMs).unref();
      },
      // Nobody has answered the customer yet, so the e-mail waits for the next agent.
      agentLeft: ({ state }) => {
        if (state !== 'ended') return;
        // Archiving clears the ended interaction, so that enqueue starts a new one and doesn't
        // requeue the old. The drafts of the agent who left go with it.
        this.archive(mail);
        this.enqueue(mail);
      },
    };
  }
}
