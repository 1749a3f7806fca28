import type { OpenIdClient, Tokens } from './openid-client';
import { SignInFailure } from './sign-in-failure';

/** A token that ends sooner than this might end on its way to the service. */
const expiryMarginMs = 30_000;

/** The tokens of one sign-in. They live here and nowhere else, so they end with the page. */
export class Session {
  private renewal?: Promise<void>;
  /** Once the provider won't renew the tokens, it isn't asked again. */
  private refusal?: SignInFailure;
  private isEnded = false;

  /** @param onExpired Hears that the provider won't renew the tokens. */
  constructor(
    private readonly client: Pick<OpenIdClient, 'refresh' | 'revoke'>,
    private tokens: Tokens,
    private readonly onExpired: (failure: SignInFailure) => void,
  ) {}

  /**
   * @param refused A token that the service has just refused. All who come with the same one share one renewal.
   * @param mayExpire Asked when the provider won't renew the tokens.
   */
  async accessToken(refused?: string, mayExpire = () => true): Promise<string> {
    const { accessToken, expiresAt } = this.tokens;
    if (!this.isEnded && (accessToken === refused || expiresAt - Date.now() < expiryMarginMs)) {
      this.renewal ??= this.renew().finally(() => (this.renewal = undefined));
    }
    try {
      await this.renewal;
    } catch (error) {
      if (this.refusal && mayExpire()) this.expire(this.refusal);
      throw error;
    }
    if (this.isEnded) throw new Error('The user has signed out.');
    return this.tokens.accessToken;
  }

  /** Gives the service's refusal of a fresh token the same end as the provider's. */
  expire(failure: SignInFailure): void {
    if (!this.isEnded) this.onExpired(failure);
  }

  async end(): Promise<void> {
    this.isEnded = true;
    // A renewal may replace the token that has to be revoked.
    await this.renewal?.catch(() => {});
    await this.client.revoke(this.tokens);
  }

  private async renew(): Promise<void> {
    if (this.refusal) throw this.refusal;
    try {
      if (!this.tokens.refreshToken) throw new SignInFailure('expired', 'The provider gave no refresh token.');
      this.tokens = await this.client.refresh(this.tokens.refreshToken);
    } catch (error) {
      if (error instanceof SignInFailure && error.reason === 'expired') this.refusal = error;
      throw error;
    }
  }
}
