import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { type AnswerOf, type EndpointName, endpoints } from '#shared/service-api/endpoints';
import { coBrandingLogoSetting, type Presence, presenceStatuses } from '#shared/service-api/records';
import { type Scope, scopes } from '#shared/service-api/scopes';
import type { Account } from '../accounts/account';
import type { LazyProvider } from '../provider/provider';
import { Refusal } from '../refusal';
import type { State } from '../state';
import { logo, logoPath } from './logo';

type Answers = { [Name in EndpointName]: (account: Account, id: string, body: unknown) => AnswerOf<Name> };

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
    setPresence: (account, _id, body) => account.setPresence(account.contact.id, presenceIn(body)),
    roster: (account) => ({ items: account.roster }),

    conversations: (account) => ({ items: account.conversations }),
    messages: (account, id) => ({ items: account.messagesOf(id) }),
    markConversationRead: (account, id) => account.markConversationRead(id),

    voicemails: (account) => ({ items: account.voicemails }),
    markVoicemailRead: (account, id) => account.markVoicemailRead(id),

    calls: (account) => ({ items: account.calls }),
    answerCall: (account, id) => account.moveCall(id, 'active'),
    declineCall: (account, id) => account.moveCall(id, 'declined'),
    hangUpCall: (account, id) => account.moveCall(id, 'ended'),
  };

  async function authorize(request: FastifyRequest, reply: FastifyReply, scope: Scope): Promise<Account> {
    const token = request.headers.authorization?.match(/^Bearer (\S+)$/i)?.[1];
    const access = token && (await (await provider()).accessOf(token));
    if (!access) {
      reply.header('WWW-Authenticate', token ? 'Bearer error="invalid_token"' : 'Bearer');
      throw new Refusal(401, 'This needs a valid access token.');
    }
    if (!access.scopes.has(scope)) {
      reply.header('WWW-Authenticate', `Bearer error="insufficient_scope", scope="${scope}"`);
      throw new Refusal(403, `The access token lacks the scope ${scope}.`);
    }
    return access.account;
  }

  app.addHook('onRequest', state.outages.hookFor('api'));

  for (const name of Object.keys(endpoints) as EndpointName[]) {
    const { method, path, scope } = endpoints[name];
    app.route<{ Params: { id?: string } }>({
      method,
      url: path,
      handler: async (request, reply) =>
        answers[name](await authorize(request, reply, scope), request.params.id ?? '', request.body),
    });
  }

  app.get(logoPath, async (request, reply) => {
    await authorize(request, reply, scopes.images);
    return reply.type('image/svg+xml').send(logo);
  });
}
