/*
 * Assembles the settings of the OpenID Connect provider through which the desktop application
 * signs in. Its single client comes from the deployment, its accounts from the people table and
 * its records live in MemoryStore. Sign-in pages are the service's own: the interaction address
 * leads to them, and errors are rendered with failurePage. The signing and cookie keys are made
 * anew on each call, so tokens and cookies from an earlier run no longer verify.
 */
import { generateKeyPair, randomBytes } from 'node:crypto';
import { promisify } from 'node:util';
import { type Configuration, interactionPolicy } from 'oidc-provider';
import { scopes } from '#shared/service-api/scopes';
import deployment from '../../deployments/local.json';
import { isAccountName } from '../accounts/accounts';
import { accountGuid, people } from '../accounts/people';
import { applicationOrigin } from '../http/origins';
import { pageHeaders } from '../pages/page';
import { client, signInPath } from './client';
import { MemoryStore } from './memory-store';
import { failurePage } from './sign-in-page';
import { chooseLanguage } from './texts';

const { accountGuidClaim } = deployment.core.analytics;
/**
 * Lifetimes are counted in seconds, the unit the library's ttl expects.
 */
const hour = 60 * 60;
const day = 24 * hour;

export async function createConfiguration(): Promise<Configuration> {
  const { privateKey } = await promisify(generateKeyPair)('rsa', { modulusLength: 2048 });

  // The only client is the service's own application, so nobody is asked for consent.
  const policy = interactionPolicy.base();
  policy.get('consent')?.checks.clear();

  return {
    adapter: MemoryStore,
    jwks: { keys: [privateKey.export({ format: 'jwk' })] },
    cookies: { keys: [randomBytes(32).toString('base64url')] },
    clients: [
      {
        client_id: client.id,
        client_secret: client.secret,
        application_type: 'native',
        token_endpoint_auth_method: 'client_secret_post',
        grant_types: ['authorization_code', 'refresh_token'],
        redirect_uris: [client.redirectUri],
      },
    ],
    clientBasedCORS: (_context, origin) => origin === applicationOrigin,
    responseTypes: ['code'],
    pkce: { required: () => true },
    scopes: ['openid', 'offline_access', ...Object.values(scopes)],
    claims: { openid: ['sub'], profile: ['name', 'preferred_username', accountGuidClaim], email: ['email'] },
    conformIdTokenClaims: false,
    issueRefreshToken: () => true,
    // Tokens outlive the login session, so a refresh token keeps its 30 days although the session
    // lasts one.
    expiresWithSession: () => false,
    ttl: {
      AccessToken: hour,
      IdToken: hour,
      RefreshToken: 30 * day,
      Grant: 365 * day,
      Session: day,
      // A closed login window is only hidden, and may come back much later.
      Interaction: 30 * day,
    },
    features: {
      devInteractions: { enabled: false },
      rpInitiatedLogout: { enabled: false },
      resourceIndicators: { enabled: false },
      dPoP: { enabled: false },
      revocation: { enabled: true, allowedPolicy: (_context, caller, token) => token.clientId === caller.clientId },
    },
    interactions: {
      policy,
      // The address carries the language, so that it is still known when the interaction no longer is.
      url: (context, { uid, params }) =>
        `${signInPath}/${uid}?ui_locales=${chooseLanguage(params.ui_locales, context.headers)}`,
    },

    findAccount(_context, sub) {
      // The check comes before the lookup, as sub may be any string; undefined tells the library
      // that there is no such account.
      if (!isAccountName(sub)) return undefined;
      const { displayName, email } = people[sub];
      return {
        accountId: sub,
        // Gives the full set whatever was asked for; the library picks from it by the claims
        // configured for each scope. The GUID is the same for every account.
        claims: () => ({ sub, name: displayName, preferred_username: sub, email, [accountGuidClaim]: accountGuid }),
      };
    },

    async loadExistingGrant({ oidc }) {
      // A new grant is made that covers whatever scopes the request names, so none is left for a
      // consent prompt to ask about. It has to be saved, because the tokens issued later refer to
      // it by id.
      const grant = new oidc.provider.Grant({ accountId: oidc.session?.accountId, clientId: client.id });
      grant.addOIDCScope([...oidc.requestParamScopes].join(' '));
      await grant.save();
      return grant;
    },

    renderError(context, { error, error_description }) {
      const language = chooseLanguage(context.query.ui_locales, context.headers);
      context.set(pageHeaders);
      // The description is optional, so the bare error code stands in for it.
      context.body = failurePage(language, error_description ?? error);
    },
  };
}
