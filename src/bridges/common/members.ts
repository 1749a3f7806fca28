import type { PushListener } from '#shared/channels/preloaded-api';
import type {
  MessageArguments,
  MessageChannel,
  PushChannel,
  Reply,
  RequestArguments,
  RequestChannel,
} from '#shared/channels/types';
import { channels } from './channels';

// The members of a bridge object that stand for one channel each.

type SilentMessage = {
  [Channel in MessageChannel]: MessageArguments<Channel> extends [] ? Channel : never;
}[MessageChannel];
type SilentRequest = {
  [Channel in RequestChannel]: RequestArguments<Channel> extends [] ? Channel : never;
}[RequestChannel];

export const command =
  <Channel extends Exclude<MessageChannel, SilentMessage>>(channel: Channel) =>
  (...args: MessageArguments<Channel>) =>
    channels.send(channel, ...args);

export const query =
  <Channel extends Exclude<RequestChannel, SilentRequest>>(channel: Channel) =>
  (...args: RequestArguments<Channel>) =>
    channels.invoke(channel, ...args);

// Without a payload. A page may use these as listeners, and an event can't be sent.

export const signal = (channel: SilentMessage) => () => channels.send(channel);

export const question =
  <Channel extends SilentRequest>(channel: Channel) =>
  (): Promise<Reply<Channel>> =>
    Reflect.apply(channels.invoke, channels, [channel]);

/** Each callback stays for the life of the page. */
export const listener =
  <Channel extends PushChannel>(channel: Channel) =>
  (callback: PushListener<Channel>) =>
    channels.on(channel, callback);
