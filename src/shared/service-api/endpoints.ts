import { fillPath, type NamesIn } from '#shared/addresses/fill-path';
import type {
  AccountSetting,
  Call,
  Contact,
  Conversation,
  Meeting,
  Message,
  Presence,
  Sent,
  ServerFeatureTree,
  Voicemail,
} from './records';
import { type Scope, scopes } from './scopes';

/** What each request carries and is answered with, as JSON. */
export interface ServiceApi {
  features: { answer: { features: ServerFeatureTree } };
  accountSettings: { answer: { items: AccountSetting[] } };

  ownContact: { answer: Contact };
  setPresence: { body: Presence; answer: Contact };
  roster: { answer: { items: Contact[] } };

  /** The one with the latest message first. */
  conversations: { answer: { items: Conversation[] } };
  /** Oldest first. */
  messages: { answer: { items: Message[] } };
  markConversationRead: { answer: Conversation };

  /** Newest first. */
  voicemails: { answer: { items: Voicemail[] } };
  markVoicemailRead: { answer: Voicemail };

  /** Newest first, finished ones too. The three actions answer 409 when the call's state doesn't allow them. */
  calls: { answer: { items: Call[] } };
  answerCall: { answer: Call };
  declineCall: { answer: Call };
  hangUpCall: { answer: Call };

  /** The next one first. */
  meetings: { answer: { items: Meeting[] } };
  /** The address signs the user in to the history's pages, once. */
  meetingHistoryLogin: { answer: { loginUrl: string } };
}

export type EndpointName = keyof ServiceApi;
export type AnswerOf<Name extends EndpointName> = Sent<ServiceApi[Name]['answer']>;
export type BodyOf<Name extends EndpointName> = ServiceApi[Name] extends { body: infer Body } ? Body : undefined;

/** Paths are relative to `apiUrl`. */
export const endpoints = {
  features: { method: 'GET', path: '/user-profile/v1/features', scope: scopes.userProfile },
  accountSettings: {
    method: 'GET',
    path: '/control-panel-settings/v1/account/_me/settings',
    scope: scopes.accountSettings,
  },

  ownContact: { method: 'GET', path: '/address-book/v3/contacts/_me', scope: scopes.contacts },
  setPresence: { method: 'PUT', path: '/address-book/v3/contacts/_me/presence', scope: scopes.contacts },
  roster: { method: 'GET', path: '/address-book/v3/contacts', scope: scopes.contacts },

  conversations: { method: 'GET', path: '/messaging/v1/conversations', scope: scopes.chat },
  messages: { method: 'GET', path: '/messaging/v1/conversations/:conversationId/messages', scope: scopes.chat },
  markConversationRead: {
    method: 'POST',
    path: '/messaging/v1/conversations/:conversationId/read',
    scope: scopes.chat,
  },

  voicemails: { method: 'GET', path: '/voice/v1/voicemails', scope: scopes.voice },
  markVoicemailRead: { method: 'POST', path: '/voice/v1/voicemails/:voicemailId/read', scope: scopes.voice },

  calls: { method: 'GET', path: '/voice/v1/calls', scope: scopes.voice },
  answerCall: { method: 'POST', path: '/voice/v1/calls/:callId/answer', scope: scopes.voice },
  declineCall: { method: 'POST', path: '/voice/v1/calls/:callId/decline', scope: scopes.voice },
  hangUpCall: { method: 'POST', path: '/voice/v1/calls/:callId/hang-up', scope: scopes.voice },

  meetings: { method: 'GET', path: '/meetings/v1/meetings', scope: scopes.meetings },
  meetingHistoryLogin: { method: 'POST', path: '/meetings/v1/history-logins', scope: scopes.meetings },
} as const satisfies Record<EndpointName, { method: 'GET' | 'PUT' | 'POST'; path: string; scope: Scope }>;

/** The values that an endpoint's path asks for, by name. */
export type PathValuesOf<Name extends EndpointName> = Record<NamesIn<(typeof endpoints)[Name]['path']>, string>;

/** As an argument: none for a path that asks for nothing. */
export type PathArgument<Name extends EndpointName> = [keyof PathValuesOf<Name>] extends [never]
  ? []
  : [values: PathValuesOf<Name>];

export function endpointPath<Name extends EndpointName>(name: Name, ...[given]: PathArgument<Name>): string {
  return fillPath<string>(endpoints[name].path, given ?? {});
}
