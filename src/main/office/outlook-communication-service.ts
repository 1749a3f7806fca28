/*
 * Talks to the Office integration server over two ZeroMQ sockets: a publisher that binds and sends
 * notifications, and a subscriber that connects and takes in commands. Incoming text goes from the
 * receive loop through JSON parsing to `command$`, except health checks, which are answered over
 * the publisher. Both sockets share one key pair, made on first use. Each socket is opened by a
 * call of its own, and `disconnect` closes both.
 */
import { setTimeout as delay } from 'node:timers/promises';
import { Subject } from 'rxjs';
import type { Publisher, Subscriber } from 'zeromq';
import type { OfficeCommand } from '#shared/channels/office-integration';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { getZmqModule } from './zeromq-loader';

const healthAnswer = { notification: 'health', statusCode: 'ok' };

/** A socket that was just closed gives its port back in a thread of its own, a moment later. */
const bindRetryDelaysMs = [10, 40, 150, 400];

/** The two sockets to the Office integration server. */
export class OutlookCommunicationService {
  private readonly logger: Logger;
  private readonly commands = new Subject<OfficeCommand>();
  /** Whoever has the public key can read the notifications, so not even that is logged. */
  private keyPair?: { publicKey: string; secretKey: string };
  /**
   * Set only once the bind has succeeded; until then `sendNotification` drops what it is given,
   * with a warning.
   */
  private notificationSocket?: Publisher;
  private commandSocket?: Subscriber;

  readonly command$ = this.commands.asObservable();

  constructor(logger: Logger) {
    this.logger = createPrefixedLogger('[Outlook communication]', logger);
  }

  async getCommunicatorPublicKey(): Promise<string> {
    return (await this.getCurvedKeyPar()).publicKey;
  }

  async openNotificationSocket(endpoint: string, enableSecurity: boolean): Promise<void> {
    this.logger.debug('Open the notification channel.');
    const { Publisher } = await getZmqModule();
    // With security off this is `false`, and spreading it adds no options. With security on, this
    // socket takes the server role of CURVE.
    const security = enableSecurity && { ...(await this.curveOptions()), curveServer: true };
    const socket = new Publisher({ sendTimeout: 0, ...security });
    try {
      await bind(socket, endpoint);
    } catch (error) {
      socket.close();
      this.logger.error(`Can't open notification endpoint on ${endpoint}`, error);
      throw error;
    }
    this.notificationSocket = socket;
  }

  async connectToCommandSocket(endpoint: string, serverPublicKey: string, enableSecurity: boolean): Promise<void> {
    this.logger.debug('Connect to the command channel.');
    const { Subscriber } = await getZmqModule();
    const socket = new Subscriber(enableSecurity ? await this.curveOptions() : {});
    // Stored before `connect`, so `disconnect` can close the socket even when connecting throws.
    this.commandSocket = socket;
    if (enableSecurity) socket.curveServerKey = serverPublicKey;
    socket.connect(endpoint);
    // Without a prefix this subscribes to every message; a subscriber with no subscription
    // receives nothing.
    socket.subscribe();
    // Not awaited: the loop runs until the socket is closed, so waiting would hold the caller for
    // as long as the channel is open.
    this.receive(socket).catch((error) => this.logger.error('The command channel has failed.', error));
    this.logger.debug(`Command channel is connected to ${endpoint}.`);
  }

  /** Nothing tells whether the server has received it. */
  sendNotification(notification: unknown): void {
    if (!this.notificationSocket) {
      this.logger.warn('Try to send notification when notification channel is not opened.');
      return;
    }
    // `JSON.stringify(undefined)` gives no string, so a missing notification goes out as `null`.
    const text = JSON.stringify(notification ?? null);
    this.logger.debug('Send the message', text);
    this.notificationSocket.send([text]).catch((error) => this.logger.error('The message was not sent.', error));
  }

  disconnect(): void {
    this.commandSocket?.close();
    this.commandSocket = undefined;
    this.logger.debug('Command channel is disconnected.');
    this.notificationSocket?.close();
    this.notificationSocket = undefined;
  }

  private async receive(socket: Subscriber): Promise<void> {
    for await (const [frame] of socket) this.handleMessage(String(frame));
  }

  private handleMessage(text: string): void {
    this.logger.debug('Received the message', text);
    try {
      const message: Partial<OfficeCommand> | null = JSON.parse(text);
      // The text `null` is valid JSON too, hence the optional chaining.
      if (!message?.command) this.logger.warn('Invalid incoming command', message);
      else if (message.command === 'health') this.sendNotification(healthAnswer);
      else this.commands.next(message as OfficeCommand);
    } catch {
      this.logger.error('The message is invalid JSON.', text);
    }
  }

  private async getCurvedKeyPar() {
    const { curveKeyPair } = await getZmqModule();
    // Checked and assigned in one step after the await, so two callers that wait for the module
    // together still get the same pair.
    this.keyPair ??= curveKeyPair();
    return this.keyPair;
  }

  private async curveOptions() {
    const { publicKey, secretKey } = await this.getCurvedKeyPar();
    return { curvePublicKey: publicKey, curveSecretKey: secretKey };
  }
}

/**
 * Tries up to five times, with 10 + 40 + 150 + 400 = 600 ms of waiting in all. Only an address in
 * use is worth another try; any other error, and that of the fifth try, goes to the caller.
 */
async function bind(socket: Publisher, endpoint: string): Promise<void> {
  for (const delayMs of bindRetryDelaysMs) {
    try {
      return await socket.bind(endpoint);
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
      await delay(delayMs);
    }
  }
  await socket.bind(endpoint);
}
