/*
 * Passes on the shared backend error codes and tells which of them mean that the session is over.
 */
import { BackendErrorCode } from '#shared/contact-center/result-codes';

export { BackendErrorCode };

const sessionEndingCodes: readonly unknown[] = [
  BackendErrorCode.SESSION_IS_INVALID,
  BackendErrorCode.SESSION_HAS_EXPIRED,
  BackendErrorCode.SESSION_WAS_TERMINATED,
  BackendErrorCode.SESSION_ALREADY_OPENED,
  BackendErrorCode.SESSION_TERMINATED_BY_SYSTEM,
];

export function endsSession(error: unknown): boolean {
  // `in` throws on a primitive, so the `instanceof` check must come first; strings, null and
  // undefined give false.
  return error instanceof Object && 'code' in error && sessionEndingCodes.includes(error.code);
}
