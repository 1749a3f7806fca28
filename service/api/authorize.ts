/*
 * Turns a bearer token into an account, or refuses the request. A missing or unknown token gives
 * 401, a known one without the scope 403, each with a header that tells the client which case it
 * is.
 */
import type { FastifyReply, FastifyRequest } from 'fastify';
import type { Scope } from '#shared/service-api/scopes';
import type { Account } from '../accounts/account';
import { bearerOf } from '../http/bearer';
import { Refusal } from '../http/refusal';
import type { LazyProvider } from '../provider/provider';

/** The account of a request's bearer token, which must carry the scope. */
export async function authorize(
  provider: LazyProvider,
  request: FastifyRequest,
  reply: FastifyReply,
  scope: Scope,
): Promise<Account> {
  const token = bearerOf(request.headers.authorization);
  // Without a token, the provider isn't even requested.
  const access = token && (await (await provider()).accessOf(token));
  if (!access) {
    // Set before the throw, which ends the function.
    reply.header('WWW-Authenticate', token ? 'Bearer error="invalid_token"' : 'Bearer');
    throw new Refusal(401, 'This needs a valid access token.');
  }
  if (!access.scopes.has(scope)) {
    reply.header('WWW-Authenticate', `Bearer error="insufficient_scope", scope="${scope}"`);
    throw new Refusal(403, `The access token lacks the scope ${scope}.`);
  }
  return access.account;
}
