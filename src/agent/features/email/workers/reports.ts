import { put, select } from 'typed-redux-saga';
import { isRefusal, mayBeRepeated } from '../../../backend';
import {
  appLogger,
  createLocalizedStrings,
  type EmailActionError,
  EmailComposerMessages,
  type ValidationResult,
} from '../../../model';
import { emailActions, selectEmailLanguage, selectIsConnectionError, toastActions } from '../../../state';

const ttl = 3000;

export function* emailLanguageStrings() {
  return createLocalizedStrings(EmailComposerMessages, yield* select(selectEmailLanguage));
}

export const showRedToast = (text: string) => put(toastActions.showToast({ text, type: 'red', ttl }));
export const showDefaultToast = (text: string) => put(toastActions.showToast({ text, type: 'default', ttl }));

/** While the error bar tells of a lost connection, a toast would only repeat it. */
export function* reportEmailActionError(record: EmailActionError, text?: string) {
  if (!(yield* select(selectIsConnectionError)))
    yield* showRedToast(text ?? (yield* emailLanguageStrings()).defaultError);
  yield* put(emailActions.setEmailActionError(record));
}

/** The service said no, with a reason for the agent or without. */
export class Refused extends Error {
  readonly status = 400;
  readonly reason?: string;

  constructor({ errorMessages }: ValidationResult) {
    super('The e-mail service refused.');
    this.reason = errorMessages?.[0];
  }
}

export function throwIfRefused(refusal: ValidationResult | undefined): void {
  if (refusal) throw new Refused(refusal);
}

export const reasonOf = (failure: unknown) => (failure instanceof Refused ? failure.reason : undefined);

/** Such a refusal can mean that the service has done already what it is asked for. */
export function isUnexplained(failure: unknown): boolean {
  const { status = 0, extensions } = failure as { status?: number; extensions?: unknown };
  return [404, 409].includes(status) && !extensions;
}

/** Whether the service may have done unheard what it was asked for. */
export const isUnanswered = (failure: unknown, sentAt: number) =>
  !isRefusal(failure) || (isUnexplained(failure) && mayBeRepeated(sentAt));

/** A failure can be an error, the service's error body, a request, or nothing. */
export function messageOf(failure: unknown): string | undefined {
  const { message, statusText } = (failure ?? {}) as { message?: string; statusText?: string };
  return message || statusText || undefined;
}

export function logFailure(failure: unknown): void {
  appLogger.error({ logContext: 'Email', message: messageOf(failure) ?? 'An e-mail request failed' });
}
