/*
 * Models one chat from the service's side: what the agent sends comes in through hear, and what
 * the customer or a colleague says goes out through say. Both add to one history, while delivery
 * goes to the session of whichever agent the interaction has at that moment. Participants are told
 * apart by object identity, so callers must pass the very objects that the chat holds.
 */
import {
  type BackendArchivedMessage,
  type BackendChatContext,
  type BackendChatParticipant,
  type BackendChatUser,
  type ChatMessageRecord,
  deliveryErrorPrefix,
  type OutgoingMessageBody,
  typingSignals,
} from '#shared/contact-center/chats';
import type { Party } from '#shared/service-api/records';
import type { Agent } from '../center/agent';
import type { Interaction } from '../center/interaction';

/** The backend leaves the zone out of its timestamps. */
export const utcText = (time = Date.now()) => new Date(time).toISOString().slice(0, -1);

export interface Visit {
  customer: Party;
  form: BackendChatUser;
  screenPop?: string;
  botMessages?: BackendChatContext['botMessageList'];
}

/**
 * Makes a new object at each call. Keep the one that was added to a chat, since a second one for
 * the same person would not be recognized as that participant.
 */
export const participantOf = ({ person }: Agent): BackendChatParticipant => ({
  participantType: 'Agent',
  joinedDateUtc: utcText(),
  username: person.displayName,
  displayName: person.displayName,
});

/** One conversation, with the customer and the colleagues that the service plays in it. */
export class Chat {
  readonly visitor: BackendChatParticipant;
  readonly colleagues: BackendChatParticipant[] = [];
  /** All that was said. */
  readonly history: BackendArchivedMessage[] = [];
  /** What the agent sent, typing signals too. */
  readonly fromAgent: OutgoingMessageBody[] = [];
  hasCustomerLeft = false;
  endedBy?: string;

  constructor(
    readonly interaction: Interaction,
    readonly visit: Visit,
  ) {
    const { displayName, phoneNumber } = visit.customer;
    // Without a user id in the form, the phone number identifies the visitor in messages.
    const username = visit.form.userId ?? phoneNumber;
    this.visitor = { participantType: 'Visitor', joinedDateUtc: utcText(), username, displayName, phoneNumber };
  }

  get id(): string {
    return this.interaction.id;
  }

  /** The agent's own lines are not echoed. */
  hear(message: OutgoingMessageBody): void {
    this.fromAgent.push(message);
    // Typing signals come as SYSTEM messages, so they stay out of the history.
    if (message.type !== 'SYSTEM') {
      const { content, type: messageType, senderName: username = '' } = message;
      const sender = { participantType: 'AGENT', username, displayName: username } as const;
      this.history.push({ content, creationDateUtc: utcText(), messageType, sender });
    }
    // Only a NORMAL line was meant for the customer. It comes back as a delivery error with its
    // text, but remains in the history.
    if (this.hasCustomerLeft && message.type === 'NORMAL')
      this.deliver({ Content: deliveryErrorPrefix + message.content, MessageType: 'System' });
  }

  setTyping({ username }: BackendChatParticipant, isTyping: boolean): void {
    const Content = isTyping ? typingSignals.started : typingSignals.stopped;
    this.deliver({ Content, MessageType: 'System', Sender: username, IsControlMessage: true });
  }

  say(speaker: BackendChatParticipant, content: string, type: 'Normal' | 'Whisper' = 'Normal', at = Date.now()): void {
    const { username, displayName } = speaker;
    const participantType = speaker === this.visitor ? 'VISITOR' : 'AGENT';
    const sender = { participantType, username, displayName } as const;
    // Recorded before delivery and regardless of it: while no agent has the chat, the line reaches
    // nobody but can be read later in the history.
    this.history.push({ content, creationDateUtc: utcText(at), messageType: type.toUpperCase(), sender });
    this.deliver({ Content: content, MessageType: type, Sender: username, IsControlMessage: false });
  }

  leave(participant: BackendChatParticipant): void {
    // The participant must be one of the chat's own, as it is looked up by identity.
    if (participant === this.visitor) this.hasCustomerLeft = true;
    else this.colleagues.splice(this.colleagues.indexOf(participant), 1);
    this.interaction.agent?.session?.tell('ChatHub', 'SendUserLeftChatSession', this.id, participant.username);
  }

  private deliver(message: ChatMessageRecord): void {
    // Asks instead of tells, because acknowledgements name no event and settle the oldest
    // question. An answer to an uncounted message would settle another one. Nobody waits for the
    // result.
    void this.interaction.agent?.session?.ask('ChatHub', 'SendChatMessage', this.id, message);
  }
}
