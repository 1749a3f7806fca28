/*
 * Takes links from the operating system, from further starts and from the page's own navigation,
 * and passes them to plugins of the main process or to the host window. Plugins are served at
 * once, whereas the host window gets links only between its started and stopped notifications.
 * Meanwhile the latest arguments with a link are kept, and they are delivered and emptied when
 * handling starts. Addresses from the page that are no links go to the external processors, and
 * new windows that nobody takes go to the system browser.
 */
import { Subscription } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import { hostPageLeft, platformShowActiveWindow } from '#shared/channels/names';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { ProtocolEvent } from '#shared/channels/types';
import { MetricNames } from '#shared/logging/metric-names';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { app, isBrowserScheme, session } from '#shell';
import type { ConfigurationService } from '../deployment/configuration-service';
import { channels } from '../messaging/channels';
import type { AppWindow } from '../window/app-window';
import type { MainWindowService } from '../window/main-window-service';
import { openExternal } from './external-links';
import { loggableArguments, withoutSignInValues } from './loggable-arguments';
import { looksLikeLink, parseLink } from './parse-link';

/** The links of one prefix, taken by a plugin of the main process. */
export interface DesktopProtocol {
  prefix: string;
  handlePayload(payload: string): void;
}

/** True when it has handled the address. */
export type UrlProcessor = (url: string) => boolean;

/**
 * Tells the host window that handling has started without a waiting link.
 */
const initialEvent: ProtocolEvent = { prefix: '', payload: '' };

const loggableEvent = ({ prefix, payload }: ProtocolEvent) => ({ prefix, payload: withoutQuery(payload) });

/** Routes the links of the application's schemes. Until the host window handles links, the latest one waits. */
export abstract class ProtocolService {
  protected readonly logger: Logger;
  /**
   * Prefixes that the host window has asked for. Those of the main process's plugins are kept
   * apart, in the map below.
   */
  private readonly protocols = new Set<string>();
  private readonly desktopProtocols = new Map<string, DesktopProtocol>();
  private readonly externalUrlHandler = new Map<string, UrlProcessor>();
  private isProtocolHandlingEnabled = false;
  /**
   * The shared empty subscription can be unsubscribed without effect, so no check for a first time
   * is needed.
   */
  private redirectSubscription = Subscription.EMPTY;

  constructor(
    private latestArguments: readonly string[],
    private readonly mainWindowService: MainWindowService,
    private readonly configurationService: ConfigurationService,
    private readonly processLogger: Logger,
  ) {
    this.logger = createPrefixedLogger('[ProtocolService]', processLogger);
  }

  protected get applicationName(): string {
    return this.configurationService.core.productInformation.productName;
  }

  /** Connects `handle` to the place where the operating system delivers links. */
  protected abstract startHandlingProtocolEvents(): void;

  initialize(): void {
    this.isProtocolHandlingEnabled = false;
    this.startHandlingProtocolEvents();

    channels.on(NotificationConstants.appRegisterProtocol, (_event, prefixes) => {
      for (const prefix of prefixes) {
        // A refused prefix is skipped without ending the loop, so the rest of the list is still
        // registered.
        if (isBrowserScheme(prefix)) {
          this.logger.error(`Failed protocol registration: "${prefix}".`);
          continue;
        }
        // Added before the system is asked, so the prefix is recognised in arguments even if
        // claiming the scheme fails.
        this.protocols.add(prefix);
        this.registerProtocolInternal(prefix);
      }
    });
    channels.on(NotificationConstants.appProtocolHandlingStarted, () => {
      void this.mainWindowService.withMainWindow((mainWindow) => this.enableHandling(mainWindow));
    });
    // Also runs when the host page is left, since its successor must announce itself before it
    // gets links. Links that arrive in between wait again.
    const stopHandling = () => (this.isProtocolHandlingEnabled = false);
    channels.on(NotificationConstants.appProtocolHandlingStopped, stopHandling);
    channels.event(hostPageLeft).subscribe(stopHandling);
  }

  dispose(): void {
    this.redirectSubscription.unsubscribe();
    this.externalUrlHandler.clear();
  }

  registerMainProcessProtocol(protocol: DesktopProtocol): void {
    // The plugin must be in the map before the waiting arguments are offered to it, because that
    // step looks it up there. The offer is needed because the application may have been started by
    // a link before the plugin registered.
    this.desktopProtocols.set(protocol.prefix, protocol);
    this.registerProtocolInternal(protocol.prefix);
    this.handleMainProcessProtocol(this.latestArguments);
  }

  registerExternalUrlProcessorHandler(appName: string, handler: UrlProcessor): void {
    // A second handler under the same name replaces the first.
    this.externalUrlHandler.set(appName, handler);
    this.processLogger.debug(`External URL processor handler was registered for "${appName}".`);
  }

  /** @returns Whether a link among the arguments has gone to the host window. */
  handle(parameters: readonly string[]): boolean {
    const logged = loggableArguments(parameters);
    this.logger.info('Handle custom protocol event', logged);
    // Comes before the check below, so that plugins get their links even while the host window
    // handles none.
    this.handleMainProcessProtocol(parameters);

    // What counts as a link here is only its form. "other:x" is kept although its prefix may be
    // registered later or not at all, but "C:\app.exe" is not, because a scheme needs at least two
    // characters.
    if (!this.isProtocolHandlingEnabled) {
      this.logger.info(MetricNames.protocolHandlingDisabled, logged);
      // A plain further start, as to bring the login window back, must not cost the user the link that they followed.
      if (parameters.some(looksLikeLink)) this.latestArguments = parameters;
      return false;
    }

    const event = this.parseProtocolEvent(parameters);
    if (!event) {
      this.logger.info('Protocol event not found for parameters.', logged);
      return false;
    }
    this.logger.info('Custom link was handled successfully', loggableEvent(event));
    this.mainWindowService.ipcSend(NotificationConstants.appNewProtocolEvent, event);
    channels.emit(platformShowActiveWindow);
    return true;
  }

  /** For a waiting link that has already led its user where it should. */
  forgetLink(isDone: (payload: string) => boolean): void {
    // Parsed in the same way as for delivery, so the link that is judged is the one that would be
    // sent. Once it is forgotten, the next start of handling sends the empty event.
    const event = this.parseProtocolEvent(this.latestArguments);
    if (event && isDone(event.payload)) this.latestArguments = [];
  }

  isProtocolRegistered(prefix: string): boolean {
    // An argument such as ":x" has an empty prefix and never counts as a link.
    return prefix !== '' && (this.protocols.has(prefix) || this.desktopProtocols.has(prefix));
  }

  protected registerProtocolInternal(protocol: string): void {
    // Keeps a scheme from being connected and claimed twice, as when the host page loads again and
    // repeats its prefixes.
    if (session.hasScheme(protocol)) return;
    session.onScheme(protocol, (url) => this.handle([url]));
    if (app.claimScheme(protocol)) this.logger.info(`Custom protocol "${protocol}" was registered in OS.`);
    else this.logger.error(`Failed protocol registration: "${protocol}".`);
  }

  private enableHandling(mainWindow: AppWindow): void {
    this.logger.info('Enable custom protocol handling', loggableArguments(this.latestArguments));
    // Must be set before handle is called, which would otherwise keep the arguments and return
    // false.
    this.isProtocolHandlingEnabled = true;
    if (!this.handle(this.latestArguments)) {
      this.mainWindowService.ipcSend(NotificationConstants.appNewProtocolEvent, initialEvent);
    }
    // Emptied after delivery, so that a later stop and start does not send the same link again.
    this.latestArguments = [];
    this.registerRedirectHandling(mainWindow);
  }

  private handleMainProcessProtocol(parameters: readonly string[]): void {
    this.logger.info('Start handle main process custom protocol', loggableArguments(parameters));
    if (parameters.length === 0) return;
    // Only the first recognised link counts. If it belongs to the host window, a plugin's link
    // further on in the same arguments is not taken.
    const event = this.parseProtocolEvent(parameters);
    if (!event) {
      this.logger.info('Protocol event not found for parameters.');
      return;
    }
    const protocol = this.desktopProtocols.get(event.prefix);
    if (!protocol) return;
    protocol.handlePayload(event.payload);
    this.logger.info('Custom link was handled by main process successfully', loggableEvent(event));
  }

  private parseProtocolEvent(parameters: readonly string[]): ProtocolEvent | undefined {
    // The sign-in values go first, as one like "a:b" could be read as a link and reach the log.
    // The map parses every argument before find picks the first event, so arguments after the
    // match are logged too.
    return withoutSignInValues(parameters)
      .map((argument) => this.parseArgument(argument))
      .find(Boolean);
  }

  /**
   * Gives undefined for an unknown prefix, an empty payload or a text that can't be decoded, so
   * that the search moves on to the next argument.
   */
  private parseArgument(argument: string): ProtocolEvent | undefined {
    try {
      const event = parseLink(argument);
      if (!this.isProtocolRegistered(event.prefix)) {
        // An argument without a colon is all prefix, so its query has to be cut off here as well.
        this.logger.info(MetricNames.protocolHandlingNotRegistered, { protocolPrefix: withoutQuery(event.prefix) });
      } else if (!event.payload) {
        // With an empty payload the argument holds no more than dashes, a registered prefix, the
        // colon and slashes, so it can be logged whole.
        this.logger.info(MetricNames.protocolHandlingEmptyProtocolPayload, { protocolArgs: argument });
      } else {
        return event;
      }
    } catch (error) {
      this.logger.error('Failed to parse URL', error);
    }
    return undefined;
  }

  private registerRedirectHandling(mainWindow: AppWindow): void {
    // Runs at each start of handling. Without this, one navigation would be handled once for every
    // start so far.
    this.redirectSubscription.unsubscribe();
    mainWindow.setNewWindowHandler((url) => {
      if (this.tryHandleRedirect(url)) return;
      // Rejects for a malformed address and for a scheme that is not allowed. The new window has
      // no other way out, so the failure ends in the log.
      openExternal(url).catch(({ message }: Error) =>
        this.logger.error('Failed to handle external redirect', { errorMessage: message }),
      );
    });
    this.redirectSubscription = mainWindow.willNavigate$.subscribe(({ event: [navigation, url] }) => {
      // An address that nobody takes is left alone, and the page navigates there.
      if (this.tryHandleRedirect(url)) navigation.preventDefault();
    });
  }

  private tryHandleRedirect(url: string): boolean {
    // Links come first; the processors see only what has not gone to the host window.
    if (this.handle([url])) return true;
    // The filter asks every processor even after one has taken the address, so several may act on
    // it.
    const takers = [...this.externalUrlHandler].filter(([, processor]) => processor(url));
    for (const [name] of takers) this.logger.info(`External URL was handled by "${name}"`);
    return takers.length > 0;
  }
}
