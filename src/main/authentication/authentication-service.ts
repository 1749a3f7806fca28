/*
 * Runs a sign-in in a window of its own and keeps the main window out of sight meanwhile.
 * Notifications from the host window start and finish it; redirects come back through a custom URL
 * scheme and are passed on to the host window, which answers with its new state. Each attempt has
 * one subscription holding its listeners and its window, so ending that subscription ends the
 * attempt. Success, cancelling and failure all lead back to the main window, which takes over the
 * bounds if the user moved the login window.
 */
import { BehaviorSubject, distinctUntilChanged, map, merge, Subscription, take } from 'rxjs';
import { withoutQuery } from '#shared/addresses/without-query';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { signInCancelled } from '#shared/channels/sign-in';
import type { Logger } from '#shared/logging/prefixed-logger';
import { filterDefined } from '#shared/streams/filter-defined';
import { deepEqual } from '#shared/values/deep-equal';
import { type Rectangle, session } from '#shell';
import type { ServiceContext } from '../platform/service-context';
import { translationService } from '../translation/translation-service';
import type { AppWindow } from '../window/app-window';
import { AppWindowLabels, type AppWindowOptions } from '../window/window-parameters';
import { backButtonScript } from './back-button';

export type AuthenticationStatus = 'NotInitialized' | 'Authenticated' | 'NotAuthenticated';

const abortedLoad = -3;
const firstServerFailure = 500;

/** Shows the identity provider's page in place of the main window, and hands its redirect to the host window. */
export abstract class AuthenticationService {
  /**
   * Set when the login window first appears and emptied when it is destroyed. Until then the
   * window is known only to `login`.
   */
  private readonly shownWindow = new BehaviorSubject<AppWindow | undefined>(undefined);
  private readonly status = new BehaviorSubject<AuthenticationStatus>('NotInitialized');
  private readonly authenticating = new BehaviorSubject(false);
  private readonly subscriptions = new Subscription();
  /** Ending it destroys the login window, also one that is still loading, or not yet made. */
  protected login = new Subscription();
  /**
   * Lets `showMainWindow` tell whether the user has moved or resized the login window.
   */
  private openingBounds?: Rectangle;
  private readonly logger: Logger;
  /** From the command line, each for one sign-in. */
  private accessCode?: string;
  private codeVerifier?: string;

  /** The login window counts from its first showing. */
  readonly authWindow$ = this.shownWindow.asObservable().pipe(filterDefined());
  readonly authenticationStatus$ = this.status.asObservable();
  readonly authenticating$ = this.authenticating.asObservable();

  /**
   * The code and the verifier are copied because each is cleared here once used, while the startup
   * options stay as they were.
   */
  constructor(private readonly context: ServiceContext) {
    this.logger = context.logger;
    this.accessCode = context.startupOptions.accessCode;
    this.codeVerifier = context.startupOptions.codeVerifier;
  }

  /**
   * The label, the bounds and the redirection environments set in `createAuthWindow` override what
   * these options say.
   */
  protected abstract get authWindowOptions(): AppWindowOptions;
  /** For a window without the system's title bar; called for every page. */
  protected addTitleBar?(window: AppWindow): void;

  get authWindow(): AppWindow | undefined {
    return this.shownWindow.value;
  }

  private get applicationProtocol(): string {
    return this.context.configurationService.core.protocol;
  }

  initialize(): void {
    const { notification$ } = this.context.mainWindowService;
    this.subscriptions.add(
      notification$
        .pipe(ofBusType(NotificationConstants.authenticationOnAuthenticating))
        .subscribe(({ payload }) => this.onAuthenticating(payload.redirectUrl, payload.isLogin)),
    );
    this.subscriptions.add(
      notification$
        .pipe(ofBusType(NotificationConstants.authenticationOnAuthenticated))
        .subscribe(() => this.onAuthenticated()),
    );
    this.subscriptions.add(
      notification$
        .pipe(
          ofBusType(NotificationConstants.authenticationOnStateChange),
          map(({ payload }) => payload),
          distinctUntilChanged(),
        )
        .subscribe((state) => {
          // Repeats are filtered before this mapping, so a change from `Authenticated` to
          // `Authorized` emits `Authenticated` a second time.
          this.status.next(['Authenticated', 'Authorized'].includes(state) ? 'Authenticated' : 'NotAuthenticated');
        }),
    );

    session.onScheme(this.applicationProtocol, (url) => this.handleRedirect(url));
    this.logger.info(`Authentication protocol ${this.applicationProtocol} was registered.`);
  }

  /**
   * Final: a closed subscription ends at once whatever is added to it, so `initialize` would have
   * no lasting effect afterwards.
   */
  dispose(): void {
    this.subscriptions.unsubscribe();
    session.removeScheme(this.applicationProtocol);
    this.destroyAuthWindow();
  }

  /**
   * With an access code from the command line no window is opened: the code is treated as if the
   * provider had just redirected with it. Otherwise a new login window replaces any earlier one.
   */
  private onAuthenticating(authUrl: string, shouldClearCookies: boolean): void {
    this.authenticating.next(true);
    const { accessCode } = this;
    if (accessCode) {
      this.logger.info(`Access code parameter found. Redirecting back to main window. Url: "${withoutQuery(authUrl)}"`);
      // Cleared before use, so the next request to authenticate opens the window.
      this.accessCode = undefined;
      // The address must already have a query: `?state=1` becomes `?state=1&code=...`, and
      // `handleRedirect` reads from the question mark on.
      this.handleRedirect(`${authUrl}&code=${encodeURIComponent(accessCode)}`);
      return;
    }

    this.logger.info('Open authentication window, hide main window', withoutQuery(authUrl));
    this.destroyAuthWindow();
    // Holds on to this attempt's subscription, since `this.login` may be another by the time the
    // cookies are cleared. If it has closed meanwhile, no window is made and a late error is
    // dropped.
    const { login } = this;
    this.context.mainWindowService
      .withMainWindow(async (mainWindow) => {
        // Or the provider would find its cookie and sign the last user in again.
        if (shouldClearCookies) await mainWindow.clearCookies();
        if (!login.closed) await this.createAuthWindow(authUrl, mainWindow);
      })
      .catch(({ message }: Error) => login.closed || this.handleError(message));
  }

  private onAuthenticated(): void {
    this.authenticating.next(false);
    this.logger.info('Close authentication window, open main window');
    // A visible login window hands over its place to the main window. If there is none, or the
    // user has closed it, the main window is left as it is.
    if (this.authWindow?.isVisible()) this.showMainWindow();
    else this.destroyAuthWindow();
    this.accessCode = undefined;
  }

  /**
   * Makes the window with the main window's bounds and ties its listeners to `login`. A failure to
   * open rejects the promise, which `onAuthenticating` turns into an error for the host window.
   */
  protected createAuthWindow(authUrl: string, mainWindow: AppWindow): Promise<void> {
    const window = this.context.windowFactory({
      ...this.authWindowOptions,
      ...mainWindow.getNormalBounds(),
      label: AppWindowLabels.Login,
      webRtcRedirectionEnvironments: [],
    });
    this.openingBounds = window.getNormalBounds();
    if (mainWindow.isMaximized()) window.maximize();
    const { productName } = this.context.configurationService.core.productInformation;
    const back = translationService.translate('BACK_TO_APP', { appName: productName });
    // Cancelling takes the form of a redirect with an error and no code, so it runs through
    // `handleRedirect` like an answer from the provider, and the verifier is kept for a later
    // attempt.
    const cancelUrl = `${this.applicationProtocol}://ststoken?error=${signInCancelled}`;
    const backButton = backButtonScript(back, translationService.currentLanguage, cancelUrl);
    // The key works also on a page that never finishes loading, and so gets no button.
    window.setHiddenMenu([
      { label: back, accelerator: 'Escape', action: () => this.handleRedirect(cancelUrl) },
      this.context.diagnosticWindowService.getDiagnosticMenuItem(),
    ]);

    // The order matters: the disposal comes last, when the subscription to `closed$` has already
    // ended. Otherwise destroying the window would itself be reported as a page that is gone.
    const reactions = [
      window.didAppear$.pipe(take(1)).subscribe(() => {
        // The main window is hidden only after this one is shown, so that the application doesn't
        // vanish from the screen in between.
        window.showInactive();
        window.focus();
        this.hideWindow(mainWindow);
        this.shownWindow.next(window);
      }),
      window.close$.subscribe(({ event }) => {
        // Closing only hides the window. The attempt goes on, and its listeners stay until `login`
        // ends.
        event.preventDefault();
        this.hideWindow(window);
      }),
      window.didNavigate$.subscribe(({ event: [, , status] }) => {
        // Pages with a lower status, such as 404, stay in view and get the back button.
        if (status >= firstServerFailure) this.handleError('server unavailable');
        // The script fails when the page has moved on, and the next one gets its own.
        else window.executeScript(backButton).catch(() => {});
      }),
      window.didAppear$.subscribe(() => this.addTitleBar?.(window)),
      window.didFailLoad$.subscribe(({ event: [, code, description, , isMainFrame] }) => {
        // Failures inside frames and aborted loads don't end the sign-in.
        if (isMainFrame && code !== abortedLoad) this.handleError(`${code} ${description}`);
      }),
      merge(window.closed$, window.renderProcessGone$).subscribe(() => this.handleError('the page is gone')),
      () => window.dispose(),
    ];
    for (const reaction of reactions) this.login.add(reaction);
    return window.open(authUrl, this.context.startupOptions.openDevToolsFor.authentication);
  }

  /**
   * Serves both the main and the login window, so an override affects the two.
   */
  protected hideWindow(window: AppWindow): void {
    window.hide();
  }

  /**
   * Also safe to call when there is no window. A closed subscription can't be used again, hence
   * the new one for the next attempt.
   */
  private destroyAuthWindow(): void {
    this.login.unsubscribe();
    this.login = new Subscription();
    this.shownWindow.next(undefined);
  }

  private handleRedirect(url: string): void {
    const searchParams = /^[^?#]*(\?[^#]*)/.exec(url)?.[1] ?? '';
    const parameters = new URLSearchParams(searchParams);
    // Logs the names alone, because the values include the sign-in code.
    this.logger.info('Authentication params', [...parameters.keys()].join(', '));
    // A login that ends without a code has no use for it.
    const codeVerifier = parameters.has('code') ? this.codeVerifier : undefined;
    // A verifier belongs to one code, so it is handed over once.
    if (codeVerifier) this.codeVerifier = undefined;
    this.context.mainWindowService.notify(NotificationConstants.authenticationAuthCode, { searchParams, codeVerifier });
    this.showMainWindow();
  }

  /**
   * Tells the host window first, then ends the attempt through `showMainWindow`.
   */
  private handleError(cause: string): void {
    const error = new Error(`Failed to load authentication page: ${cause}`);
    this.context.mainWindowService.notify(NotificationConstants.authenticationAuthError, error);
    this.showMainWindow();
  }

  /**
   * Returns before the work is done. If the login window has never appeared, the main window keeps
   * its bounds, but the attempt is ended all the same.
   */
  protected showMainWindow(): void {
    void this.context.mainWindowService.withMainWindow((mainWindow) => {
      const { authWindow } = this;
      if (authWindow) {
        const bounds = authWindow.getNormalBounds();
        // Only the user moves the main window: it needs no room for a title bar.
        mainWindow.setBounds(deepEqual(bounds, this.openingBounds) ? mainWindow.getNormalBounds() : bounds);
        // The normal bounds are set separately, so that the window returns to them when it is no
        // longer maximized.
        if (authWindow.isMaximized()) mainWindow.maximize();
      }
      mainWindow.showAndFocus();
      // Last, because the bounds are read from the login window and the main window should be in
      // view before it goes.
      this.destroyAuthWindow();
    });
  }
}
