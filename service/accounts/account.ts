/*
 * Holds one user's contacts, messages, voicemails and calls in memory and announces changes as
 * events. The methods alter the state first and push afterwards, so a listener that reads the
 * account finds the new state. Events and return values carry the stored objects themselves, which
 * later changes can still alter. Calls follow a small table of permitted moves, and a ring made
 * for a queue also reports its moves to whoever asked for it.
 */
import { randomUUID } from 'node:crypto';
import type { ServiceEvent } from '#shared/service-api/events';
import type {
  Call,
  CallState,
  Contact,
  Conversation,
  Message,
  Party,
  Presence,
  Sent,
  Voicemail,
} from '#shared/service-api/records';
import { found, Refusal } from '../http/refusal';
import { asParty, isColleague } from './people';

/**
 * The state that a call must be in before it moves to the key's state. A ringing call can't become
 * `ended`, which needs `active`; it becomes `missed`. `ringing` is no key, because a call only
 * starts in it.
 */
const stateBefore = {
  active: 'ringing',
  declined: 'ringing',
  'answered-elsewhere': 'ringing',
  missed: 'ringing',
  ended: 'active',
} as const satisfies Partial<Record<CallState, CallState>>;

/** The contact center follows the calls with which it rings an agent. */
interface QueueRing extends Pick<Call, 'queueCall'> {
  /**
   * Runs after the listeners have the event, and not for the initial ringing.
   */
  onMove(state: CallState): void;
}

/** All that the service holds for one user. Every change is told to the listeners. */
export class Account {
  readonly listeners = new Set<(event: ServiceEvent) => void>();
  readonly contact: Contact;
  readonly roster: Contact[];
  readonly voicemails: Voicemail[] = [];
  /**
   * Newest first, which a search for the latest call relies on.
   */
  readonly calls: Sent<Call>[] = [];
  /**
   * Latest activity first. A new message replaces the array instead of changing it.
   */
  conversations: Sent<Conversation>[] = [];
  logoUrl = '';
  private readonly messages: Sent<Message>[] = [];
  /**
   * Keyed by the call object, which keeps the callback out of the record that events carry.
   */
  private readonly queueRings = new WeakMap<Sent<Call>, QueueRing>();

  constructor(contact: Contact, roster: Contact[]) {
    // The accounts are made from the same people. Without copies, a presence set in one account
    // would show in the others.
    this.contact = structuredClone(contact);
    this.roster = structuredClone(roster);
  }

  push(event: ServiceEvent): void {
    // Listeners run synchronously, in the order they were added; the promise of an async one isn't
    // awaited.
    for (const listener of this.listeners) listener(event);
  }

  setPresence(contactId: string, presence: Presence): Contact {
    // The user's own contact counts too, so this also changes the user's own status.
    const everybody = [this.contact, ...this.roster];
    const contact = found(
      everybody.find(({ id }) => id === contactId),
      'contact',
    );
    contact.presence = presence;
    this.push({ type: 'presence', contactId, presence });
    return contact;
  }

  /** Adds to the conversation with a partner. As on any phone, writing counts as having read it. */
  addMessage(partner: Sent<Party>, from: Sent<Party>, text: string, sentAt = new Date()): Sent<Message> {
    const { id } = partner;
    const message = { id: randomUUID(), conversationId: id, from: asParty(from), text, sentAt: sentAt.toISOString() };
    const earlier = this.conversations.find((conversation) => conversation.id === id);
    // Two messages from the partner count 1, then 2; an answer from anybody else sets 0.
    const unreadCount = from.id === partner.id ? (earlier?.unreadCount ?? 0) + 1 : 0;
    const isCompanySms = !isColleague(partner);
    const conversation = { id, with: asParty(partner), isCompanySms, unreadCount, lastMessage: message };
    this.messages.push(message);
    // Moves the conversation to the front. A first message has no earlier entry, so the filter
    // drops nothing.
    this.conversations = [conversation, ...this.conversations.filter((other) => other !== earlier)];
    this.push({ type: 'message', message, conversation });
    return message;
  }

  messagesOf(conversationId: string): Sent<Message>[] {
    // Looks the conversation up first, so that an unknown id isn't answered like a conversation
    // without messages.
    const { id } = this.conversation(conversationId);
    return this.messages.filter((message) => message.conversationId === id);
  }

  markConversationRead(id: string): Sent<Conversation> {
    const conversation = this.conversation(id);
    conversation.unreadCount = 0;
    this.push({ type: 'conversation-read', conversation });
    return conversation;
  }

  addVoicemail(from: Party, transcript: string, receivedAt = new Date()): Voicemail {
    // The length is estimated at 12 characters a second, rounded up: 33 characters make 2.75, so 3
    // seconds.
    const voicemail = {
      id: randomUUID(),
      from: asParty(from),
      receivedAt: receivedAt.toISOString(),
      durationSeconds: Math.ceil(transcript.length / 12),
      transcript,
      isRead: false,
    };
    this.voicemails.unshift(voicemail);
    this.push({ type: 'voicemail', voicemail });
    return voicemail;
  }

  markVoicemailRead(voicemailId: string): Voicemail {
    const voicemail = found(
      this.voicemails.find(({ id }) => id === voicemailId),
      'voicemail',
    );
    voicemail.isRead = true;
    this.push({ type: 'voicemail-read', voicemail });
    return voicemail;
  }

  /** @param from Left out by somebody who hides the number. */
  ring(from: Party | undefined, patienceSeconds: number, forQueue?: QueueRing): Sent<Call> {
    const call: Sent<Call> = { callID: randomUUID(), from, state: 'ringing', startedAt: new Date().toISOString() };
    // Registered before the call is announced, so that a listener which moves it at once still
    // reaches `onMove`.
    if (forQueue) {
      call.queueCall = forQueue.queueCall;
      this.queueRings.set(call, forQueue);
    }
    this.calls.unshift(call);
    this.push({ type: 'call', call });
    // The timer isn't cancelled by an answer, so it checks the state when it fires. Without that,
    // `moveCall` would throw inside the timer for a call already answered or declined.
    setTimeout(() => call.state === 'ringing' && this.moveCall(call.callID, 'missed'), patienceSeconds * 1000);
    return call;
  }

  /**
   * Every change of a call's state after the ringing passes here. Of two attempts to answer, the
   * second finds the call `active` instead of `ringing` and is refused with 409, before anything
   * has changed.
   */
  moveCall(id: string, state: keyof typeof stateBefore): Sent<Call> {
    const call = found(
      this.calls.find(({ callID }) => callID === id),
      'call',
    );
    if (call.state !== stateBefore[state]) {
      throw new Refusal(409, `The call is ${call.state}, not ${stateBefore[state]}.`);
    }
    call.state = state;
    // Only an answer sets this, so a missed or declined call has no such time.
    if (state === 'active') call.answeredAt = new Date().toISOString();
    this.push({ type: 'call', call });
    this.queueRings.get(call)?.onMove(state);
    return call;
  }

  private conversation(conversationId: string): Sent<Conversation> {
    return found(
      this.conversations.find(({ id }) => id === conversationId),
      'conversation',
    );
  }
}
