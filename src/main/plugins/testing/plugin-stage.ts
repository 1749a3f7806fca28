/*
 * Starts a plugin for a test on real AppWindow code and hands back a stage from which the test
 * plays the host. Messages go in through hostSends(), and what the plugin sends back by notify or
 * publish is collected in hostHeard. The main window exists before the plugin is initialized, so
 * mainWindow$ delivers it as soon as the plugin subscribes. A test has to replace '#shell' by the
 * fake windows, since the stage looks for its windows in their list.
 */
import { BehaviorSubject, of, Subject } from 'rxjs';
import { vi } from 'vitest';
import type { AppNotification } from '#shared/channels/types';
import type { AuthenticationStatus } from '../../authentication/authentication-service';
import { DisplayService } from '../../display/display-service';
import type { DesktopProtocol } from '../../links/protocol-service';
import { logger } from '../../logging/logger';
import { recordingLogger } from '../../testing/recording-logger';
import { AppWindow } from '../../window/app-window';
import type { AppWindowOptions, ExecutionEnvironment } from '../../window/window-parameters';
import type { MainProcessPlugin, PluginInitializationParameters } from '../plugin-parameters';
import { type FakeWindow, windows } from './fake-windows';

const configuration = {
  meetingProtocol: 'vossa',
  meetingProtocolAllowedDomains: { primaryList: ['vossa.com'], additionalList: ['meeting.vossa.com'] },
  furtherBrandNames: [],
  recordingHostSuffix: '.cdn.example',
};

/** A plugin over real `AppWindow`s, whose native windows and whose host a test plays. */
export function startPlugin(plugin: MainProcessPlugin, environment: ExecutionEnvironment = 'Non-VDI') {
  // Declared inside the function, so that its windows report the environment of this very call.
  // The mocks are fields, which gives each window its own.
  class PlainWindow extends AppWindow {
    protected readonly enterFullScreen$ = this.getWindowEvent$('enter-full-screen');
    protected readonly leaveFullScreen$ = this.getWindowEvent$('leave-full-screen');
    showOnTop = vi.fn();
    setAppId = vi.fn();
    getExecutionEnvironment = () => environment;
  }
  logger.muteConsole();
  const displayService = new DisplayService();
  const windowFactory = (options: AppWindowOptions) => new PlainWindow(displayService, options);
  // Has to be created before the stage object, whose main property takes the newest window in the
  // list.
  const mainWindow = windowFactory({ width: 1001, height: 800 });
  void mainWindow.open('file:///host');

  const notification$ = new Subject<AppNotification>();
  const protocols: DesktopProtocol[] = [];
  const stage = {
    logger: Object.assign(recordingLogger(), { logOptionsUpdate$: new Subject<unknown[]>() }),
    status: new BehaviorSubject<AuthenticationStatus>('NotInitialized'),
    /** What the host window has been sent, each as its type and its payload. */
    hostHeard: [] as unknown[][],
    stored: new Map<string, string>(),
    forgetLink: vi.fn(),
    main: windows.made.at(-1) as FakeWindow,
    // A Subject delivers synchronously, so the plugin's handlers have run when this returns, apart
    // from timers and promises. It keeps nothing for later subscribers.
    hostSends: (type: string, payload?: unknown) => notification$.next({ type, payload }),
    // Hands the link to the first protocol that the plugin registered, and does nothing if there
    // is none.
    follow: (link: string) => protocols[0]?.handlePayload(link),
    // Leaves out destroyed windows, so an empty result after closing shows that none with that
    // label remains.
    open: (label: string) => windows.made.filter(({ options, destroyed }) => options.label === label && !destroyed),
    newest: () => windows.made.at(-1) as FakeWindow,
  };
  const notify = (type: string, payload: unknown) => stage.hostHeard.push([type, payload]);

  // Only a part of the real parameters. Others, such as platform, are undefined for the plugin,
  // and the cast at the call of initialize() hides this from the compiler; a plugin that needs one
  // must have it added here.
  const parameters: Partial<Record<keyof PluginInitializationParameters, unknown>> = {
    windowFactory,
    displayService,
    loggerService: stage.logger,
    mainWindowService: {
      notification$,
      mainWindow$: of(mainWindow),
      // Runs the action immediately, as the main window is there from the beginning.
      withMainWindow: (action: (window: AppWindow) => unknown) => action(mainWindow),
      notify,
      // Ends in the same list as notify, so hostHeard keeps the order of both kinds of message.
      publish: ({ type, payload }: AppNotification) => notify(type, payload),
    },
    authenticationService: { authenticationStatus$: stage.status },
    protocolService: {
      registerMainProcessProtocol: (protocol: DesktopProtocol) => protocols.push(protocol),
      forgetLink: stage.forgetLink,
    },
    configurationService: { getPluginConfiguration: () => configuration },
    fileStorageService: { setItem: (key: string, value: string) => stage.stored.set(key, value) },
    translationService: { currentLanguage: 'de-DE', translate: String },
    shellService: { registerAllowedUrls() {} },
    startupOptions: { openDevToolsFor: {} },
    getStartupUrl: (path: string) => `file:///${path}?language=de-DE#options`,
    getPreloadPath: String,
    getAppPath: () => '/app',
  };
  plugin.initialize(parameters as PluginInitializationParameters);
  return stage;
}
