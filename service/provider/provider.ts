/*
 * Builds the OpenID provider for one origin and resolves its access tokens to accounts of the
 * service. The accounts come through a function that is called at each lookup, so a token looked
 * up after they have been replaced yields the current account object. Revocation listeners share
 * one map, which the provider's grant event walks through.
 */
import Provider from 'oidc-provider';
import type { Account } from '../accounts/account';
import { type Accounts, isAccountName } from '../accounts/accounts';
import { issuerPath } from './client';
import { createConfiguration } from './configuration';

/** What an access token allows. */
interface Access {
  account: Account;
  scopes: Set<string>;
  /** Returns the function that stops listening. */
  onRevoked(listener: () => void): () => void;
}

/** The provider is the heaviest part of the service, and the application's start doesn't need it. */
export type LazyProvider = () => ReturnType<typeof createProvider>;

export async function createProvider(origin: string, accounts: () => Accounts) {
  const oidc = new Provider(origin + issuerPath, await createConfiguration());
  oidc.on('server_error', (_context, error) => console.error(error));

  // The listener is the key, so several listeners can wait for the same grant, while registering
  // one function again replaces its grant.
  const watchers = new Map<() => void, string>();
  oidc.on('grant.revoked', (_context, revoked) => {
    for (const [listener, grantId] of watchers) if (grantId === revoked) listener();
  });

  async function accessOf(accessToken: string): Promise<Access | undefined> {
    const token = await oidc.AccessToken.find(accessToken);
    if (!token || !isAccountName(token.accountId)) return undefined;
    return {
      account: accounts()[token.accountId],
      scopes: token.scopes,
      onRevoked(listener) {
        watchers.set(listener, token.grantId);
        return () => watchers.delete(listener);
      },
    };
  }

  return { oidc, handle: oidc.callback(), accessOf };
}
