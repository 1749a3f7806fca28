import * as v from 'valibot';
import { ShellCommands } from '../names';
import { NotificationConstants } from '../notification-constants';
import { message, push, request } from './kinds';
import { address, record } from './values';

/** A link of a custom scheme. Both texts are empty when handling starts and no link waits. */
export interface ProtocolEvent {
  prefix: string;
  payload: string;
}

// A scheme's name ends up in registry keys and file names.
const scheme = v.pipe(v.string(), v.regex(/^[a-z][a-z\d+.-]{0,63}$/i));

export const linkChannels = {
  [ShellCommands.OpenExternal]: request(address, v.optional(record({}))).replies<void>(),

  [NotificationConstants.appRegisterProtocol]: message(v.pipe(v.array(scheme), v.maxLength(100))),
  [NotificationConstants.appProtocolHandlingStarted]: message(),
  [NotificationConstants.appProtocolHandlingStopped]: message(),
  [NotificationConstants.appNewProtocolEvent]: push<[event: ProtocolEvent]>(),
};
