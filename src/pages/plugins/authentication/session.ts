import type { OpenIdClient, Tokens } from './openid-client';
import { SignInFailure } from './sign-in-failure';

/** A token that ends sooner than this might end on its way to the service. */
const expiryMarginMs = 30_000;

/** The tokens of one sign-in. They live here and nowhere else, so they end with the page. */
export class Session {
  private renewal?: Promise<void>;
  private isEnded = false;

  /** By the provider, for good, or by the service. Kept in case that the session may not end yet. */
  refusal?: SignInFailure;

  /** @param onExpired Hears of each refusal, and ends the session if it may end. */
  constructor(
    private readonly client: Pick<OpenIdClient, 'refresh' | 'revoke'>,
    private tokens: Tokens,
    private readonly onExpired: (failure: SignInFailure) => void,
  ) {}

  /** @param refused A token that the service has just refused. All who come with the same one share one renewal. */
  async accessToken(refused?: string): Promise<string> {
    const { accessToken, expiresAt } = this.tokens;
    if (!this.isEnded && (accessToken === refused || expiresAt - Date.now() < expiryMarginMs)) {
      this.renewal ??= this.renew().finally(() => (this.renewal = undefined));
    }
    await this.renewal;
    if (this.isEnded) throw new Error('The user has signed out.');
    return this.tokens.accessToken;
  }

  /** @param failure Left out, to come back to an earlier refusal. */
  expire(failure?: SignInFailure): void {
    this.refusal ??= failure;
    if (this.refusal && !this.isEnded) this.onExpired(this.refusal);
  }

  /** The service has taken a token, so it refused others for a while only. */
  accept(): void {
    if (this.tokens.refreshToken) this.refusal = undefined;
  }

  async end(): Promise<void> {
    this.isEnded = true;
    // A renewal may replace the token that has to be revoked.
    await this.renewal?.catch(() => {});
    await this.client.revoke(this.tokens);
  }

  private async renew(): Promise<void> {
    try {
      if (!this.tokens.refreshToken) throw new SignInFailure('expired', 'The provider gave no refresh token.');
      this.tokens = await this.client.refresh(this.tokens.refreshToken);
    } catch (error) {
      if (error instanceof SignInFailure && error.reason === 'expired') {
        // The provider isn't asked again.
        this.tokens = { ...this.tokens, refreshToken: undefined };
        this.expire(error);
      }
      throw error;
    }
  }
}
