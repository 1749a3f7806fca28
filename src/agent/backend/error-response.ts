import type { BackendFailure, ProxyEnvelope } from '#shared/contact-center/proxy';
import type { BackendErrorCode } from '../model';

export class ErrorResponse extends Error {
  override readonly name = 'ErrorResponse';
  readonly id?: string;
  readonly code?: BackendErrorCode;
  /** The backend's own text. */
  readonly errorMessage?: string;

  constructor(
    message: string,
    readonly status: number,
    failure: BackendFailure = {},
  ) {
    super(message);
    this.id = failure.id;
    this.code = failure.code;
    this.errorMessage = failure.message;
  }
}

export async function throwErrorResponse(response: Response): Promise<never> {
  const { status, statusText } = response;
  const envelope: ProxyEnvelope<BackendFailure> | null = await response.json();
  const failure = envelope?.data;
  if (!failure) throw new ErrorResponse(String(status), status);
  const details = failure.errorDetails ? JSON.stringify(failure.errorDetails) : '';
  throw new ErrorResponse(`${statusText} ${failure.code ?? ''} ${details}`, status, failure);
}

/** The service has understood the request and said no. Anything else may have happened unheard. */
export function isRefusal(error: unknown): boolean {
  const { status = 0 } = (error ?? {}) as { status?: number };
  return status >= 400 && status < 500;
}

/** What timed out (408), or was one of too many requests (429), may succeed later. */
export const isFinalRefusal = (error: unknown) =>
  isRefusal(error) && ![408, 429].includes((error as { status: number }).status);

/**
 * Browsers send a request again, whatever it does, when its connection has been silent for ten seconds. So an answer
 * that took this long may be the second one's. The clock stops while the computer sleeps, as the browser's does.
 */
export const mayBeRepeated = (sentAt: number) => performance.now() - sentAt > 9000;

/** Some refusals of call control differ only by a result's name in their text, like "QueueUnattended". */
export function refusalMentions(error: unknown, result: string): boolean {
  return error instanceof ErrorResponse && !!error.errorMessage?.includes(result);
}
