/*
 * Answers the endpoints that the shared list declares, plus the logo. One table maps an endpoint's
 * name to a function of the account, the path values and the raw body, and one loop mounts the
 * table on the server. A request passes the outage hook, then `authorize` checks it against the
 * endpoint's scope and gives the account that the answer is computed from.
 */
import type { FastifyInstance } from 'fastify';
import { type AnswerOf, type EndpointName, endpoints, type PathValuesOf } from '#shared/service-api/endpoints';
import { coBrandingLogoSetting, type Presence, presenceStatuses } from '#shared/service-api/records';
import { scopes } from '#shared/service-api/scopes';
import type { Account } from '../accounts/account';
import { Refusal } from '../http/refusal';
import type { LazyProvider } from '../provider/provider';
import type { State } from '../state';
import { authorize } from './authorize';
import { logo, logoPath } from './logo';

/**
 * An endpoint added to the shared list fails type checking until it has an answer here, so the
 * loop below finds a function for each name.
 */
type Answers = {
  [Name in EndpointName]: (account: Account, path: PathValuesOf<Name>, body: unknown) => AnswerOf<Name>;
};

/**
 * The body arrives unchecked. A missing body or an unknown status becomes a 400 that lists the
 * valid ones, and other properties of the body are dropped.
 */
function presenceIn(body: unknown): Presence {
  const status = presenceStatuses.find((known) => known === (body as Partial<Presence> | undefined)?.status);
  if (!status) throw new Refusal(400, `The status must be one of: ${presenceStatuses.join(', ')}.`);
  return { status };
}

export function addApiRoutes(app: FastifyInstance, state: State, provider: LazyProvider): void {
  const answers: Answers = {
    features: () => ({ features: state.features }),
    accountSettings: ({ logoUrl }) => ({ items: logoUrl ? [{ key: coBrandingLogoSetting, value: logoUrl }] : [] }),

    ownContact: (account) => account.contact,
    setPresence: (account, _path, body) => account.setPresence(account.contact.id, presenceIn(body)),
    roster: (account) => ({ items: account.roster }),

    conversations: (account) => ({ items: account.conversations }),
    messages: (account, { conversationId }) => ({ items: account.messagesOf(conversationId) }),
    markConversationRead: (account, { conversationId }) => account.markConversationRead(conversationId),

    voicemails: (account) => ({ items: account.voicemails }),
    markVoicemailRead: (account, { voicemailId }) => account.markVoicemailRead(voicemailId),

    calls: (account) => ({ items: account.calls }),
    answerCall: (account, { callId }) => account.moveCall(callId, 'active'),
    declineCall: (account, { callId }) => account.moveCall(callId, 'declined'),
    hangUpCall: (account, { callId }) => account.moveCall(callId, 'ended'),

    meetings: () => ({ items: state.meetings.upcoming }),
    meetingHistoryLogin: (account) => ({ loginUrl: state.meetings.historyLoginUrl(account) }),
  };

  // The hook covers the logo route as well, not only the table's endpoints.
  app.addHook('onRequest', state.outages.hookFor('api'));

  for (const name of Object.keys(endpoints) as EndpointName[]) {
    const { method, path, scope } = endpoints[name];
    app.route({
      method,
      url: path,
      // If `authorize` rejects, the answer function does not run. The cast hides a rule from the
      // compiler: the path pattern must name the parameters that the answer reads, such as
      // `conversationId`.
      handler: async (request, reply) =>
        answers[name](await authorize(provider, request, reply, scope), request.params as never, request.body),
    });
  }

  app.get(logoPath, async (request, reply) => {
    await authorize(provider, request, reply, scopes.images);
    return reply.type('image/svg+xml').send(logo);
  });
}
