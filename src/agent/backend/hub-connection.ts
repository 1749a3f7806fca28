import { type HubConnection, type HubProxy, hubConnection, signalR } from 'signalr-no-jquery';
import { type Acknowledgement, type HubName, hubNames } from '#shared/contact-center/hubs';
import { type AppConfig, appLogger, SignalRConnectionStatus } from '../model';
import { errorActions, getStore, selectSignalRStatus, signalRStatusActions } from '../state';
import { answeringCustomRequests, type HubContext, type HubHandlers } from './hub-handlers';
import { keepAlivePing } from './keep-alive';

export interface HubSettings {
  sessionId: string;
  signalRUrl: string;
  appConfig: AppConfig;
  backendVersion?: string;
  handlers: readonly HubHandlers[];
}

type Handler = (context: HubContext, ...args: unknown[]) => unknown;

const logContext = 'SignalR';
const soapPingIntervalMilliseconds = 180_000;
const startLimitMs = 15_000;
const patienceMs = 5000;

/** Tells the backend that a connection has ended. The library's own request leaves its failure to the page, unhandled. */
signalR.transports.webSockets.abort = ({ url, clientProtocol, token = '', data = '' }) => {
  const query = { transport: 'webSockets', clientProtocol, connectionToken: token, connectionData: data };
  const request = { method: 'POST', credentials: 'include', keepalive: true } as const;
  fetch(`${url}/abort?${new URLSearchParams(query)}`, request).catch(() => {});
};

/** Owns the one connection to the agent, queue and chat hubs, and keeps the backend's session alive. */
export class SignalRManager {
  private static instance?: SignalRManager;

  private readonly connection: HubConnection;
  private readonly hubs: Record<HubName, HubProxy>;
  private isShuttingDown = false;
  private soapPing?: ReturnType<typeof setInterval>;
  private reconnect?: ReturnType<typeof setTimeout>;
  private startLimit?: ReturnType<typeof setTimeout>;
  private impatience?: ReturnType<typeof setTimeout>;
  /** The answers that the backend may not have got: sending one again, and giving it up. */
  private readonly unheard = new Map<() => void, (why: Error) => void>();

  /** Only the first call opens a connection. */
  static initialise(settings: HubSettings): SignalRManager {
    SignalRManager.instance ??= new SignalRManager(settings);
    return SignalRManager.instance;
  }

  static cleanUp(): void {
    const manager = SignalRManager.instance;
    SignalRManager.instance = undefined;
    try {
      manager?.shutDown();
    } catch (error) {
      appLogger.error({ logContext, message: `Error cleaning up the SignalR Manager: ${error}` });
    }
  }

  private constructor(private readonly settings: HubSettings) {
    const connection = hubConnection(settings.signalRUrl);
    this.connection = connection;
    this.hubs = {
      AgentHub: connection.createHubProxy('agentHub'),
      QueueHub: connection.createHubProxy('queueHub'),
      ChatHub: connection.createHubProxy('chatHub'),
    };
    for (const handlers of [answeringCustomRequests(settings.handlers), ...settings.handlers]) this.subscribe(handlers);

    // A short cut never counts as disconnected, and a socket that the server closes properly raises no error.
    connection.error(() => this.onLost());
    connection.reconnecting(() => this.onLost());
    connection.reconnected(() => this.onReconnected());
    connection.received(() => this.onRegained());
    connection.disconnected(() => this.onDisconnected());
    this.setStatus(SignalRConnectionStatus.connecting);
    this.connectToServer();
  }

  /** After the shutdown, the held store may be the next session's. */
  private get store() {
    return this.isShuttingDown ? undefined : getStore();
  }

  private get isConnected(): boolean {
    const { store } = this;
    return store !== undefined && selectSignalRStatus(store.getState()).status === SignalRConnectionStatus.connected;
  }

  private setStatus(status: SignalRConnectionStatus): void {
    this.store?.dispatch(signalRStatusActions.setSignalRStatus({ status, url: this.settings.signalRUrl }));
    if (status !== SignalRConnectionStatus.connected) {
      this.impatience ??= setTimeout(() => this.reportLoss(), patienceMs);
    } else {
      clearTimeout(this.impatience);
      this.impatience = undefined;
    }
  }

  private subscribe(handlers: HubHandlers): void {
    for (const hub of hubNames) {
      if (hub === 'ChatHub' && !this.settings.appConfig.chatEnabled) continue;
      for (const [event, handler] of Object.entries(handlers[hub] ?? {})) {
        this.hubs[hub].on(event, (...args) => void this.deliver(event, handler as Handler, args));
      }
    }
  }

  /** An event of the wrong form must not keep the others of its frame from being delivered. */
  private async deliver(event: string, handler: Handler, args: unknown[]): Promise<void> {
    const { store } = this;
    if (!store) return;
    const { sessionId } = this.settings;
    try {
      this.onRegained();
      await handler({ store, sessionId, done: (answer) => this.answer(answer) }, ...args);
    } catch (error) {
      appLogger.error({ logContext, message: `Error handling ${event}`, contents: error });
    }
  }

  /** The backend offers nothing else while it waits for an answer that a cut has swallowed, so that goes again. */
  private answer(answer: Acknowledgement): Promise<void> {
    return new Promise((resolve, reject) => {
      const settle = (finish: () => void) => {
        this.unheard.delete(send);
        finish();
      };
      const send = () => {
        this.invoke('AgentHub', 'done', this.settings.sessionId, answer).then(
          () => settle(resolve),
          (error) => this.isConnected && settle(() => reject(error)),
        );
      };
      this.unheard.set(send, reject);
      send();
    });
  }

  /** The backend may have been restarted, and know nothing of this session. Only its answer shows that it lives. */
  private onReconnected(): void {
    this.register();
    for (const send of this.unheard.keys()) send();
  }

  private invoke(hub: HubName, method: string, ...args: unknown[]): Promise<void> {
    return new Promise((resolve, reject) => {
      this.hubs[hub]
        .invoke(method, ...args)
        .done(() => resolve())
        .fail(reject);
    });
  }

  private connectToServer(): void {
    clearTimeout(this.startLimit);
    this.startLimit = setTimeout(() => this.onStartFailed(new Error('It takes too long')), startLimitMs);
    try {
      this.connection
        .start({ transport: ['webSockets'] })
        .done(() => this.onStarted())
        .fail((error) => this.onStartFailed(error));
    } catch (error) {
      this.onStartFailed(error);
    }
  }

  private register(): void {
    this.invoke('QueueHub', 'registerClient', this.settings.sessionId).then(
      () => this.store?.dispatch(signalRStatusActions.clientRegistered()),
      () => {},
    );
  }

  private onStarted(): void {
    clearTimeout(this.startLimit);
    if (this.isShuttingDown) return;
    // To the backend this is another client, which owes it no answer.
    for (const giveUp of this.unheard.values()) giveUp(new Error('The connection was lost'));
    this.unheard.clear();
    this.setStatus(SignalRConnectionStatus.connected);
    this.store?.dispatch(errorActions.hideNoConnectionError());
    this.register();
    this.invoke('AgentHub', 'requestVersion').catch(() => {});
    this.soapPing ??= setInterval(() => void keepAlivePing(this.settings.backendVersion), soapPingIntervalMilliseconds);
  }

  private onStartFailed(error: unknown): void {
    clearTimeout(this.startLimit);
    if (this.isShuttingDown) return;
    this.setStatus(SignalRConnectionStatus.disconnected);
    appLogger.error({ logContext, message: `Error reconnecting to the SignalR server: ${error}` });
    // After an answer of another protocol the client would wait for ever; stopping leads to the next attempt.
    this.connection.stop();
  }

  private onLost(): void {
    if (this.isShuttingDown) return;
    this.setStatus(SignalRConnectionStatus.disconnected);
    this.reportLoss();
  }

  private reportLoss(): void {
    this.store?.dispatch(errorActions.showNoConnectionError({ type: 'noSignalRConnection' }));
    appLogger.error({ logContext, message: 'No connection to the SignalR server' });
  }

  private onRegained(): void {
    if (this.isConnected) return;
    this.setStatus(SignalRConnectionStatus.connected);
    this.store?.dispatch(errorActions.hideNoConnectionError());
    appLogger.info({ logContext, message: 'Regained connection to the SignalR server' });
  }

  private onDisconnected(): void {
    if (this.isShuttingDown) {
      appLogger.info({ logContext, message: 'isShuttingDown - no reconnect' });
      return;
    }
    this.setStatus(SignalRConnectionStatus.disconnected);
    clearTimeout(this.reconnect);
    this.reconnect = setTimeout(() => {
      if (!this.store) return;
      appLogger.info({ logContext, message: 'Reconnecting to the SignalR server' });
      this.setStatus(SignalRConnectionStatus.reconnecting);
      this.connectToServer();
    }, this.settings.appConfig.signalrReconnectTime);
  }

  private shutDown(): void {
    clearInterval(this.soapPing);
    clearTimeout(this.reconnect);
    clearTimeout(this.startLimit);
    this.setStatus(SignalRConnectionStatus.disconnected);
    clearTimeout(this.impatience);
    this.isShuttingDown = true;
    this.connection.stop(true, true);
  }
}
