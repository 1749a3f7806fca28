/*
 * Declares the sign-in payloads. The start of a sign-in must name a web address to redirect to,
 * and a state change must not be an empty string; the code and the error pass unread.
 */
import * as v from 'valibot';
import { NotificationConstants } from '../../notification-constants';
import { nothing, typed } from '../kinds';
import { name, record, webAddress } from '../values';

export const signInPayloads = {
  [NotificationConstants.authenticationOnAuthenticating]: record({ isLogin: v.boolean(), redirectUrl: webAddress }),
  [NotificationConstants.authenticationOnAuthenticated]: nothing,
  [NotificationConstants.authenticationOnStateChange]: v.pipe(name, v.nonEmpty()),
  [NotificationConstants.authenticationAuthCode]: typed<{ searchParams: string; codeVerifier?: string }>(),
  [NotificationConstants.authenticationAuthError]: typed<Error>(),
};
