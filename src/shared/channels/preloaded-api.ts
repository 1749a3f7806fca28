/*
 * Types what preload scripts expose to each kind of page: login, host, popup and embedded guest.
 * The signatures are computed from the channel declarations, so changing a declaration changes
 * what callers here may pass and receive. Access widens from login to host by extension, while the
 * popup gets a narrow pick and the guest no typed application channels.
 */
import type { LogSeverityLevel } from '../logging/log-severity-level';
import type {
  Answer,
  ApplicationInformation,
  MachineInformation,
  MessageArguments,
  MessageChannel,
  PushArguments,
  PushChannel,
  QueryChannel,
  Reply,
  RequestArguments,
  RequestChannel,
} from './types';

/**
 * The first argument is the event, left `unknown`; the pushed values follow it, typed by the
 * channel.
 */
export type PushListener<Channel extends PushChannel> = (event: unknown, ...args: PushArguments<Channel>) => void;

/** A page's end of the channels. */
export interface IpcRenderer {
  on<Channel extends PushChannel>(channel: Channel, listener: PushListener<Channel>): void;
  off<Channel extends PushChannel>(channel: Channel, listener: PushListener<Channel>): void;
  once<Channel extends PushChannel>(channel: Channel, listener: PushListener<Channel>): void;
  send<Channel extends MessageChannel>(channel: Channel, ...args: MessageArguments<Channel>): void;
  removeListener<Channel extends PushChannel>(channel: Channel, listener: PushListener<Channel>): void;
  /**
   * The reply type follows from the channel: `invoke('window:is-focused')` gives a promise of a
   * boolean.
   */
  invoke<Channel extends RequestChannel>(channel: Channel, ...args: RequestArguments<Channel>): Promise<Reply<Channel>>;
}

/** A bridge script's end of the channels: it alone may make synchronous queries. */
export interface BridgeChannels extends Omit<IpcRenderer, 'removeListener'> {
  /**
   * Takes no arguments beyond the channel and returns the answer itself, not a promise.
   */
  ask<Channel extends QueryChannel>(channel: Channel): Answer<Channel>;
}

/**
 * Turns a channel name into a function type, so callers give the arguments but not the channel.
 */
type Sends<Channel extends MessageChannel> = (...args: MessageArguments<Channel>) => void;
export type Invokes<Channel extends RequestChannel> = (...args: RequestArguments<Channel>) => Promise<Reply<Channel>>;

/**
 * The texts repeat the values in `WindowCommands` and `WindowQueries`. One that is not a declared
 * channel fails to compile, because `Sends` and `Invokes` constrain it.
 */
export interface WindowManagement {
  /**
   * The method name differs from the channel text, `window:unfocus`.
   */
  blur: Sends<'window:unfocus'>;
  close: Sends<'window:close'>;
  destroy: Sends<'window:destroy'>;
  hide: Sends<'window:hide'>;
  maximize: Sends<'window:maximize'>;
  minimize: Sends<'window:minimize'>;
  /**
   * Takes one record, as in `setPosition({ args: { x: 10, y: 20 } })`; without `windowId` it moves
   * the caller's own window.
   */
  setPosition: Sends<'window:set-position'>;
  setSize: Sends<'window:set-size'>;
  show: Sends<'window:show'>;
  unmaximize: Sends<'window:unmaximize'>;
  openDevTools: Sends<'window:openDevTools'>;
  focus: Sends<'window:focus'>;
  /**
   * This and the queries below take a bare window id, or nothing for the caller's own window.
   */
  isFocused: Invokes<'window:is-focused'>;
  isMaximized: Invokes<'window:is-maximized'>;
  isMinimized: Invokes<'window:is-minimized'>;
  isFullScreen: Invokes<'window:is-full-screen'>;
  isVisible: Invokes<'window:is-visible'>;
  getPosition: Invokes<'window:position'>;
  getSize: Invokes<'window:size'>;
}

/**
 * The two ids are plain values, while the full list has to be awaited.
 */
export interface ProcessIds {
  main: number;
  current: number;
  getAll(): Promise<number[]>;
}

export interface LoginPreloadedApi {
  windowManagement: WindowManagement;
  /**
   * The ids come as text, a form that the window commands and queries accept.
   */
  getWindowIdsByTitle(title: string): Promise<string[]>;
}

export interface HostPreloadedApi extends LoginPreloadedApi {
  readonly applicationInformation: ApplicationInformation;
  readonly machineInformation: MachineInformation;
  readonly processIds: ProcessIds;
  log(severity: LogSeverityLevel, message: string, ...data: unknown[]): void;
  ipcRenderer: IpcRenderer;
}

/**
 * Has no `invoke`, so the popup cannot make requests through this interface.
 */
export interface PopupPreloadedApi {
  readonly processIds: ProcessIds;
  ipcRenderer: Pick<IpcRenderer, 'on' | 'once' | 'send'>;
}

export type GuestListener = (event: unknown, payload: unknown) => void;

/** A guest reaches the page that embeds it, and nothing else. The two agree on the names between themselves. */
export interface WebViewPreloadedApi {
  channel: {
    addEventListener(eventName: string, listener: GuestListener): void;
    removeEventListener(eventName: string, listener: GuestListener): void;
    send(eventName: string, payload: unknown): void;
  };
}
