import type { Provider } from '@angular/core';
import { vi } from 'vitest';
import type { HostPreloadedApi, IpcRenderer, WindowManagement } from '#shared/channels/preloaded-api';
import type {
  MachineInformation,
  MessageArguments,
  MessageChannel,
  PushArguments,
  PushChannel,
  Reply,
  RequestArguments,
  RequestChannel,
} from '#shared/channels/types';
import { LoggerService } from '#shared/logging/logger-service';
import { PRELOADED_API } from '../common/bridge/preloaded-api';

type Listener = (...args: never[]) => unknown;

/** Plays the main process for a page test: put `providers` into the test bed. */
export class FakeBridge {
  private readonly listeners = new Map<string, Set<Listener>>();
  private readonly handlers = new Map<string, Listener>();

  /** Every one-way message so far, as [channel, ...arguments]. */
  readonly sent: [channel: string, ...args: unknown[]][] = [];

  /** Silent, and a spy at each level. */
  readonly logger = {
    debug: vi.fn(),
    info: vi.fn(),
    warn: vi.fn(),
    error: vi.fn(),
    system: vi.fn(),
    setLogOptions: vi.fn(),
  };

  readonly providers: Provider[];

  constructor(platform: MachineInformation['platform'] = 'win32') {
    const api: HostPreloadedApi = {
      applicationInformation: { appPath: '/app', logPath: '/logs', version: '1.2.3' },
      machineInformation: { hostName: 'desk', machineId: 'machine-1', platform, systemVersion: '10.0' },
      processIds: { main: 1, current: 2, getAll: async () => [1, 2] },
      getWindowIdsByTitle: async () => [],
      log: () => {},
      ipcRenderer: this.createIpcRenderer(),
      windowManagement: this.createWindowManagement(),
    };
    this.providers = [
      { provide: PRELOADED_API, useValue: api },
      { provide: LoggerService, useValue: this.logger },
    ];
  }

  /** The arguments of each message that the page sent on a channel. */
  sentOn<Channel extends MessageChannel>(channel: Channel): MessageArguments<Channel>[] {
    return this.sent.filter(([name]) => name === channel).map(([, ...args]) => args as MessageArguments<Channel>);
  }

  /** Answers a request channel. A request without an answer is rejected. */
  handle<Channel extends RequestChannel>(
    channel: Channel,
    handler: (...args: RequestArguments<Channel>) => Reply<Channel> | Promise<Reply<Channel>>,
  ): void {
    this.handlers.set(channel, handler as Listener);
  }

  push<Channel extends PushChannel>(channel: Channel, ...args: PushArguments<Channel>): void {
    for (const listener of [...(this.listeners.get(channel) ?? [])]) Reflect.apply(listener, undefined, [{}, ...args]);
  }

  private async invoke(channel: string, args: unknown[]) {
    const handler = this.handlers.get(channel);
    if (!handler) throw new Error(`No handler for ${channel}`);
    return Reflect.apply(handler, undefined, args);
  }

  private createIpcRenderer(): IpcRenderer {
    const on = (channel: string, listener: Listener) =>
      this.listeners.set(channel, (this.listeners.get(channel) ?? new Set()).add(listener));
    const off = (channel: string, listener: Listener) => this.listeners.get(channel)?.delete(listener);
    const once = (channel: string, listener: Listener) =>
      on(channel, function first(...args) {
        off(channel, first);
        listener(...args);
      });
    return {
      on,
      off,
      once,
      removeListener: off,
      send: (channel: string, ...args: unknown[]) => this.sent.push([channel, ...args]),
      invoke: (channel: string, ...args: unknown[]) => this.invoke(channel, args),
    } as IpcRenderer;
  }

  /** `maximize()` sends "window:maximize", `isMaximized()` asks "window:is-maximized". */
  private createWindowManagement(): WindowManagement {
    const operation = (name: string) => {
      const channel = `window:${name.replace(/[A-Z]/g, (capital) => `-${capital.toLowerCase()}`)}`;
      return (...args: unknown[]) =>
        name.startsWith('is') ? this.invoke(channel, args) : this.sent.push([channel, ...args]);
    };
    return new Proxy({} as WindowManagement, { get: (_target, name) => operation(String(name)) });
  }
}
