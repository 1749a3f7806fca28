import type { PushListener } from '#shared/channels/preloaded-api';
import type {
  MessageArguments,
  MessageChannel,
  PushChannel,
  RequestArguments,
  RequestChannel,
} from '#shared/channels/types';
import { channels } from './channels';

// The members of a bridge object that stand for one channel each.

export const command =
  <Channel extends MessageChannel>(channel: Channel) =>
  (...args: MessageArguments<Channel>) =>
    channels.send(channel, ...args);

export const query =
  <Channel extends RequestChannel>(channel: Channel) =>
  (...args: RequestArguments<Channel>) =>
    channels.invoke(channel, ...args);

/** Each callback stays for the life of the page. */
export const listener =
  <Channel extends PushChannel>(channel: Channel) =>
  (callback: PushListener<Channel>) =>
    channels.on(channel, callback);
