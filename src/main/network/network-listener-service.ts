import { Worker } from 'node:worker_threads';
import { debounceTime, distinctUntilChanged, EMPTY, map, merge, Observable, Subscription, switchMap, tap } from 'rxjs';
import { NetworkListenerCommands, NetworkListenerEvents } from '#shared/channels/names';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { channels } from '../messaging/channels';
import { getPreloadPath } from '../paths/application-paths';
import { type NetworkEvent, type NetworkThreadMessage, ThreadCloseHandshake } from '../threads/thread-messages';
import type { MainWindowService } from '../window/main-window-service';

/** One change of network comes as a burst of events. */
const networkChangeDebounceTimeMs = 5000;
const closeConfirmationLimitMs = 2000;

/** While the host window wants it, tells it of changes of the machine's network interfaces. */
export class NetworkListenerService {
  private readonly logger: Logger;
  private subscription = Subscription.EMPTY;

  constructor(
    logger: Logger,
    private readonly mainWindowService: Pick<MainWindowService, 'ipcSend'>,
  ) {
    this.logger = createPrefixedLogger('[NetworkListenerService]', logger);
  }

  initialize(): void {
    this.subscription = merge(
      channels.stream(NetworkListenerCommands.Start).pipe(map(() => 'start')),
      channels.stream(NetworkListenerCommands.Stop).pipe(map(() => 'stop')),
    )
      .pipe(
        tap((command) => this.logger.debug('Received command from renderer', { command })),
        distinctUntilChanged(),
        switchMap((command) => (command === 'start' ? this.listenNetworkChanges() : EMPTY)),
        debounceTime(networkChangeDebounceTimeMs),
      )
      .subscribe({
        next: (event) => {
          this.logger.info('Network changed, new state', event);
          this.mainWindowService.ipcSend(NetworkListenerEvents.NetworkChanged, event);
        },
        error: ({ message }: Error) => this.logger.error('error listening changes', { errorMessage: message }),
      });
  }

  dispose(): void {
    this.subscription.unsubscribe();
  }

  private listenNetworkChanges(): Observable<NetworkEvent> {
    return new Observable((subscriber) => {
      const thread = new Worker(getPreloadPath('network.thread.js'));
      this.logger.info('Thread started');
      thread.on('message', (message: NetworkThreadMessage) => {
        if (message.type === 'network-event') subscriber.next(message.value);
      });
      thread.on('error', ({ message }: Error) => {
        this.logger.error('Thread error', { errorMessage: message });
        subscriber.complete();
      });
      thread.on('exit', (code) => {
        if (subscriber.closed) return;
        if (code === 0) this.logger.debug('Thread exit', { code });
        else this.logger.error('Thread stopped unexpectedly ', { code });
        subscriber.complete();
      });
      return () => this.close(thread);
    });
  }

  private close(thread: Worker): void {
    this.logger.debug('Terminating thread on finalize');
    const limit = setTimeout(() => void thread.terminate(), closeConfirmationLimitMs).unref();
    thread.on('message', ({ type }: NetworkThreadMessage) => {
      if (type !== ThreadCloseHandshake.Confirm) return;
      this.logger.debug('Termination confirmed');
      clearTimeout(limit);
      void thread.terminate();
    });
    thread.postMessage({ type: ThreadCloseHandshake.Initiate } satisfies NetworkThreadMessage);
  }
}
