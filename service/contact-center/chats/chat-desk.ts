/*
 * Acts as the player of every chat: it puts new ones into the center's queue, judges which agents
 * may get them and offers them to the agent's client. The client's acknowledgement decides whether
 * the center counts the chat as answered or puts it back into the queue.
 */
import { AgentAvailability, AgentStatus } from '#shared/contact-center/agent-state';
import type { Agent } from '../center/agent';
import type { Center } from '../center/center';
import type { Interaction, Player } from '../center/interaction';
import type { Queue } from '../center/queue';
import type { Session } from '../center/session';
import { Chat, participantOf, utcText, type Visit } from './chat';

const greetingMs = 1000;

/** Holds the chats and hands them to agents, who take any number at once until they stop new ones. */
export class ChatDesk implements Player {
  /** Oldest first, ended ones too. */
  readonly chats: Chat[] = [];
  /**
   * Keyed by session, not by agent, so a new sign-in starts with new chats allowed.
   */
  private readonly stopped = new WeakSet<Session>();

  constructor(private readonly center: Center) {}

  open(queue: Queue, visit: Visit): Chat {
    const chat = new Chat(this.center.enqueue(queue, visit.customer, this), visit);
    this.chats.push(chat);
    return chat;
  }

  find(chatId: string): Chat | undefined {
    return this.chats.find(({ id }) => id === chatId);
  }

  allowNewChats(session: Session, isAllowed: boolean): void {
    if (isAllowed) this.stopped.delete(session);
    else this.stopped.add(session);
    // The answer of suits may differ from now on, also for chats that already wait.
    this.center.changed();
  }

  /** The colleague joins at once, and whispers a greeting a moment later. */
  invite(chat: Chat, colleague: Agent): void {
    const participant = participantOf(colleague);
    chat.colleagues.push(participant);
    setTimeout(() => {
      // The colleague may have left within that second, and would otherwise speak in a chat
      // without being part of it.
      if (chat.colleagues.includes(participant)) chat.say(participant, 'I’m here. What do you need?', 'Whisper');
    }, greetingMs).unref();
  }

  suits({ session, state, interactions }: Agent): boolean {
    // Work of another type rules an agent out; chats do not, however many there are.
    if (!session || this.stopped.has(session) || [...interactions].some(({ type }) => type !== 'Chat')) return false;
    const isChatting = state.status === AgentStatus.BusyChatting && interactions.size > 0;
    return isChatting || state.availability === AgentAvailability.Available;
  }

  async offer(interaction: Interaction, agent: Agent): Promise<void> {
    const { id: Id, customer, queue, queuedAt } = interaction;
    const record = { Id, ExtraInfo: customer.displayName, ServiceType: queue?.name, StartDateUTC: utcText(queuedAt) };
    // A chat that a colleague began already has one participant here, so it is not announced as
    // new.
    const isNew = !this.find(Id)?.colleagues.length;
    const answer = await agent.session?.ask('ChatHub', 'OpenChatSession', record, isNew);
    // The answer can take many seconds. Meanwhile the interaction may have ended or gone to
    // somebody else, and a late answer must not touch it.
    if (interaction.state !== 'offered' || interaction.agent !== agent) return;
    if (answer?.ErrorCode === 'Success') this.center.answer(interaction, agent);
    else this.center.requeue(interaction);
  }

  report() {
    return this.chats.map(({ id, interaction, visitor, colleagues, fromAgent, endedBy }) => ({
      id,
      state: interaction.state,
      customer: visitor.displayName,
      colleagues: colleagues.map(({ displayName }) => displayName),
      fromAgent,
      endedBy,
    }));
  }
}
