/*
 * Speaks to the identity provider through oauth4webapi and turns its answers into Tokens, Claims
 * or a SignInFailure. A sign-in takes two steps: authorize makes the address to open and keeps the
 * state and verifier in a closure, and redeem checks the answer against them and exchanges its
 * code. Later, refresh and revoke work from the tokens alone. The reason given to a failure
 * matters to callers, as a session survives "unavailable" but not "expired".
 */
import * as oauth from 'oauth4webapi';
import type { BuiltInConfiguration } from '#shared/configuration/entries';
import { type Provider, providerTimeoutMs } from './discovery';
import { type FailureReason, SignInFailure } from './sign-in-failure';

export type Claims = oauth.IDToken;

export interface Tokens {
  accessToken: string;
  /**
   * Missing when the provider grants none. It is then the access token that gets revoked.
   */
  refreshToken?: string;
  /** By the clock of `Date.now()`. */
  expiresAt: number;
}

/** Few desktops have an exact clock. */
const clockToleranceSeconds = 10 * 60;

/** One request for the user's authorization, with the secrets that tie the answer to it. */
export interface AuthorizationRequest {
  url: string;
  /** @param codeVerifier That of a code which was obtained elsewhere and handed over on the command line. */
  redeem(answer: URLSearchParams, codeVerifier?: string): Promise<{ tokens: Tokens; claims: Claims }>;
}

/** The authorization code flow with PKCE. Every failure is a `SignInFailure`. */
export class OpenIdClient {
  private readonly client: oauth.Client;
  private readonly proof: oauth.ClientAuth;
  private readonly options: oauth.TokenEndpointRequestOptions;

  constructor(
    private readonly provider: Provider,
    private readonly settings: BuiltInConfiguration<'authentication'>['plugin'],
  ) {
    this.client = { client_id: settings.clientId, [oauth.clockTolerance]: clockToleranceSeconds };
    // Without a secret this is a public client, which names itself by its client_id only and
    // relies on PKCE.
    this.proof = settings.clientSecret ? oauth.ClientSecretPost(settings.clientSecret) : oauth.None();
    this.options = {
      // A deployment may name a plain address only on loopback.
      [oauth.allowInsecureRequests]: settings.authenticationIssuer.startsWith('http:'),
      // A function, so that the time limit starts anew with each request. A single signal made
      // here would run out 30 seconds after construction.
      signal: () => AbortSignal.timeout(providerTimeoutMs),
    };
  }

  /**
   * Sends nothing to the provider. Each call makes a new state and verifier, so an answer can be
   * redeemed only through the request it belongs to.
   */
  async authorize(scopes: Iterable<string>, language: string): Promise<AuthorizationRequest> {
    const state = oauth.generateRandomState();
    const verifier = oauth.generateRandomCodeVerifier();
    const challenge = await oauth.calculatePKCECodeChallenge(verifier);
    const url = new URL(this.provider.authorization_endpoint);
    const parameters = {
      client_id: this.client.client_id,
      redirect_uri: this.settings.redirectUri,
      response_type: 'code',
      scope: [...new Set(['openid', 'profile', 'email', 'offline_access', ...scopes])].join(' '),
      state,
      code_challenge: challenge,
      code_challenge_method: 'S256',
      ui_locales: language,
    };
    // Replaces a parameter of the same name that the endpoint's address already has, and keeps its
    // others.
    for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value);

    return {
      url: url.href,
      redeem: (answer, codeVerifier = verifier) => {
        // A code from the command line comes appended to this very request, so no provider has signed it with its name.
        if (answer.get('code_challenge') === challenge) answer.set('iss', this.provider.issuer);
        // The answer is checked first, so one with a wrong state fails before its code is sent
        // anywhere.
        return this.exchange(this.validate(answer, state), codeVerifier);
      },
    };
  }

  async refresh(refreshToken: string): Promise<Tokens> {
    const { provider, client, proof, options } = this;
    try {
      const response = await oauth.refreshTokenGrantRequest(provider, client, proof, refreshToken, options);
      // The order matters: a new refresh token in the response replaces the old one, and a
      // response without one leaves the old one in use.
      return tokensOf({
        refresh_token: refreshToken,
        ...(await oauth.processRefreshTokenResponse(provider, client, response)),
      });
    } catch (error) {
      // "expired" ends the session, so it is kept for a clear refusal. A timeout or a server error
      // becomes "unavailable", and the renewal can be tried again.
      throw failure(isRefusal(error) ? 'expired' : 'unavailable', error);
    }
  }

  async revoke({ refreshToken, accessToken }: Tokens): Promise<void> {
    const { provider, client, proof, options } = this;
    try {
      // The refresh token goes first because it is the one that could still obtain new access
      // tokens.
      const response = await oauth.revocationRequest(provider, client, proof, refreshToken ?? accessToken, options);
      await oauth.processRevocationResponse(response);
    } catch (error) {
      throw failure('unavailable', error);
    }
  }

  private validate(answer: URLSearchParams, state: string): URLSearchParams {
    try {
      return oauth.validateAuthResponse(this.provider, this.client, answer, state);
    } catch (error) {
      const code = error instanceof oauth.AuthorizationResponseError ? error.error : '';
      // Codes that are not listed, and answers that fail the check itself, such as one with a
      // wrong state, count as "rejected".
      throw failure(reasonsOfAnswers.get(code) ?? 'rejected', error);
    }
  }

  private async exchange(answer: URLSearchParams, verifier: string) {
    if (!answer.has('code')) throw new SignInFailure('rejected', 'The answer holds no code.');
    const { provider, client, proof, options, settings } = this;
    try {
      const request = [provider, client, proof, answer, settings.redirectUri, verifier, options] as const;
      const response = await oauth.authorizationCodeGrantRequest(...request);
      // Without this requirement a response lacking an ID token would pass, and there would be no
      // claims to tell who signed in.
      const result = await oauth.processAuthorizationCodeResponse(provider, client, response, { requireIdToken: true });
      return { tokens: tokensOf(result), claims: oauth.getValidatedIdTokenClaims(result) as Claims };
    } catch (error) {
      // Has to come before the general case, which would report a wrong clock as an unavailable
      // provider.
      if (isClockFault(error)) throw failure('clock', error);
      throw failure(isRefusal(error) ? 'rejected' : 'unavailable', error);
    }
  }
}

const reasonsOfAnswers = new Map<string, FailureReason>([
  ['access_denied', 'denied'],
  ['server_error', 'unavailable'],
  ['temporarily_unavailable', 'unavailable'],
]);

/**
 * An expires_in of 3600 gives an end 3,600,000 ms from now. Without expires_in the end is
 * Infinity, so the token is used until the service refuses it.
 */
function tokensOf({ access_token, refresh_token, expires_in = Infinity }: oauth.TokenEndpointResponse): Tokens {
  return { accessToken: access_token, refreshToken: refresh_token, expiresAt: Date.now() + expires_in * 1000 };
}

/** The provider has understood and said no, so asking again is of no use. */
function isRefusal(error: unknown): boolean {
  // Both kinds of error carry the provider's own answer. The status then decides: a 400 for an
  // invalid grant is a refusal, a 503 is not.
  const isAnswer = error instanceof oauth.ResponseBodyError || error instanceof oauth.WWWAuthenticateChallengeError;
  return isAnswer && [400, 401].includes(error.status);
}

/**
 * Raised when the times in the ID token do not fit the local clock, even with the tolerance of ten
 * minutes.
 */
const isClockFault = (error: unknown) =>
  error instanceof oauth.OperationProcessingError && error.code === oauth.JWT_TIMESTAMP_CHECK;

function failure(reason: FailureReason, error: unknown): SignInFailure {
  const isAnswer = error instanceof oauth.ResponseBodyError || error instanceof oauth.AuthorizationResponseError;
  // Of an answer only the error code goes into the message. Other errors, such as a failed
  // connection, are written out as they are.
  return new SignInFailure(reason, isAnswer ? `The identity provider answered "${error.error}".` : String(error));
}
