/*
 * Declares how a host page registers, unregisters and closes its embedded web views, with each
 * argument checked by a schema. Closing is a request with a boolean reply; the others are messages
 * without one.
 */
import * as v from 'valibot';
import { WebViewCommands } from '../names';
import { message, request } from './kinds';
import { address, count, name, record } from './values';

/**
 * `webContentsId` must be a whole number from 0 up; `allowInsecureNavigation` may be absent.
 */
const registration = record({ label: name, webContentsId: count, allowInsecureNavigation: v.optional(v.boolean()) });

export type WebViewRegistration = v.InferInput<typeof registration>;

export const webViewChannels = {
  [WebViewCommands.AllowWebViewUrl]: message(address),
  [WebViewCommands.RegisterCleanablePartition]: message(v.pipe(name, v.nonEmpty())),
  [WebViewCommands.RegisterWebView]: message(registration),
  [WebViewCommands.UnregisterWebView]: message(record({ isInPlace: v.boolean(), url: address })),
  [WebViewCommands.CloseWebView]: request(count).replies<boolean>(),
};
