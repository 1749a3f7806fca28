// What the service tells of people, conversations and calls. Times are ISO 8601 texts.

/** Those that a user can choose. */
export const presenceStatuses = ['online', 'away', 'busy', 'dnd', 'offline'] as const;
/** Those that only the service sets. The first three come from an agent's state in the contact center. */
export const givenPresenceStatuses = [
  'agent_available',
  'agent_oncall',
  'agent_busy',
  'onPhone',
  'inMeeting',
  'screenSharing',
  'onbreak',
  'vacationing',
  'outsick',
  'offwork',
  'unknown',
] as const;
export type PresenceStatus = (typeof presenceStatuses | typeof givenPresenceStatuses)[number];

export interface Presence {
  status: PresenceStatus;
}

/** What the service may not know, as of somebody who hides the number. It leaves that out, empty or `null`. */
type Omissible = 'displayName' | 'phoneNumber' | 'from' | 'with' | 'lastMessage' | 'title' | 'organizer';

/** A record as the service sends it. */
export type Sent<Value> = {
  [Key in keyof Value]: Sent<Value[Key]> | (Key extends Omissible ? null | undefined : never);
};

/** The other side of a call, a message or a voicemail. */
export interface Party {
  id: string;
  displayName: string;
  phoneNumber: string;
}

export interface Contact extends Party {
  /** The number by which telemetry and analytics know the user. */
  legacyId: string;
  email?: string | null;
  jobTitle: string;
  presence?: Presence | null;
}

export interface Message {
  id: string;
  conversationId: string;
  /** The own contact for what the user wrote. */
  from: Party;
  text: string;
  sentAt: string;
}

export interface Conversation {
  id: string;
  with: Party;
  /** Somebody from outside, who texts the company's number. */
  isCompanySms: boolean;
  unreadCount: number;
  lastMessage?: Pick<Message, 'text' | 'sentAt'>;
}

export interface Voicemail {
  id: string;
  from: Party;
  receivedAt: string;
  durationSeconds: number;
  transcript: string;
  isRead: boolean;
}

/** A call begins as `ringing`. Only `ringing` and `active` are followed by another state. */
export type CallState = 'ringing' | 'active' | 'ended' | 'declined' | 'answered-elsewhere' | 'missed';

export interface Call {
  callID: string;
  from: Party;
  state: CallState;
  startedAt: string;
  answeredAt?: string;
  /** The contact center rings the agent's phone. Answering answers the offer with that `callId`. */
  queueCall?: { callId: string; queue?: string };
}

/** A switch, or without `enabled` a group of further nodes. */
export type ServerFeatureNode = { enabled: boolean; features?: ServerFeatureTree } | ServerFeatureTree;

export interface ServerFeatureTree {
  [name: string]: ServerFeatureNode;
}

export interface AccountSetting {
  key: string;
  value: string;
}

export const coBrandingLogoSetting = 'co-branding-logo-url';

/** The body of every answer with a status of 400 or more. */
export interface ServiceFailure {
  message: string;
}

export interface Meeting {
  url: string;
  title: string;
  organizer: string;
  startsAt: string;
}
