/**
 * | reason        | what happened                                                       |
 * | ------------- | ------------------------------------------------------------------- |
 * | `unavailable` | the provider didn't answer, or not with anything usable             |
 * | `denied`      | it says that this user may not sign in                              |
 * | `rejected`    | its answer doesn't belong to this sign-in, or is no longer valid    |
 * | `expired`     | the service has stopped accepting a session that was signed in      |
 * | `clock`       | this computer's clock is too wrong to judge the provider's answer   |
 */
export type FailureReason = 'unavailable' | 'denied' | 'rejected' | 'expired' | 'clock';

/** Carries no cause: the OAuth library's errors hold codes and tokens, and errors get logged. */
export class SignInFailure extends Error {
  constructor(
    readonly reason: FailureReason,
    message: string,
  ) {
    super(message);
  }
}
