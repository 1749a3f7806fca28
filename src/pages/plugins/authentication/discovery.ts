import type { AuthorizationServer } from 'oauth4webapi';
import { combineUrl } from '#shared/addresses/combine-url';

/** How long the identity provider may take to answer one request. */
export const providerTimeoutMs = 30_000;

export type Provider = AuthorizationServer & { authorization_endpoint: string };

/** Written without the OAuth library, because the sign-in screen asks long before anybody signs in. */
export async function discover(issuer: string): Promise<Provider> {
  const response = await fetch(combineUrl(issuer, '.well-known/openid-configuration'), {
    cache: 'no-store',
    signal: AbortSignal.timeout(providerTimeoutMs),
  });
  if (!response.ok) throw new Error(`The identity provider answered with status ${response.status}.`);
  const provider: Provider = await response.json();
  if (new URL(provider.issuer).href !== new URL(issuer).href) throw new Error('Another identity provider answered.');
  if (!['https:', new URL(issuer).protocol].includes(new URL(provider.authorization_endpoint).protocol)) {
    throw new Error('The address of the sign-in page is not secure.');
  }
  return provider;
}
