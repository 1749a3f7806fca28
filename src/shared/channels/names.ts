// Sender and receiver find each other by these exact texts, odd spellings included: plugins rely on them.
// What travels on each channel is declared in `declarations/`.

export const WindowCommands = {
  Minimize: 'window:minimize',
  Close: 'window:close',
  Hide: 'window:hide',
  Maximize: 'window:maximize',
  Unmaximize: 'window:unmaximize',
  OpenDevTools: 'window:openDevTools',
  Show: 'window:show',
  Unfocus: 'window:unfocus',
  SetPosition: 'window:set-position',
  SetSize: 'window:set-size',
  Destroy: 'window:destroy',
  Focus: 'window:focus',
} as const;

/**
 * Declared as requests, so a page asks with `invoke` and awaits a promise, while the commands
 * above go out with `send` and return nothing. `Position` and `Size` read what `SetPosition` and
 * `SetSize` write.
 */
export const WindowQueries = {
  IsMaximized: 'window:is-maximized',
  IsFullScreen: 'window:is-full-screen',
  IsFocused: 'window:is-focused',
  IsMinimized: 'window:is-minimized',
  IsVisible: 'window:is-visible',
  Position: 'window:position',
  Size: 'window:size',
} as const;

/**
 * The two run in opposite directions: `StateChanged` is pushed to pages with an `AppWindowState`,
 * and `TitleDblClicked` is a message from a page, without arguments.
 */
export const WindowEvents = {
  StateChanged: 'window:state-changed',
  TitleDblClicked: 'window:title-dblclicked',
} as const;

/**
 * The text of `AllProcessIds` ends in the singular `process-id`; it has to stay so on both sides.
 */
export const PreloadQueries = {
  ApplicationInformation: 'preload:application-information',
  MachineInformation: 'preload:machine-information',
  CurrentProcessId: 'preload:current-process-id',
  MainProcessId: 'preload:main-process-id',
  AllProcessIds: 'preload:all-process-id',
  WindowIdByTitle: 'preload:window-id-by-title',
  NonUpdatable: 'preload:is-non-updatable',
} as const;

export const ConfigurationQueries = { PluginConfigurations: 'configuration:get-plugin-configurations' } as const;

/**
 * The camel case after the colon is part of the text, here and in the storage names below. A
 * hyphenated spelling would be a different channel.
 */
export const runInBackgroundChange = 'settings:runInBackgroundChange';
export const runOnStartupChange = 'settings:runOnStartupChange';
/**
 * Used both ways: a page sends the chosen language, and the same name pushes a language to pages.
 */
export const languageChange = 'settings:languageChange';

export const storageSetItem = 'storage:setItem';
/**
 * Takes one array of pairs, such as `[['a', '1'], ['b', '2']]`, where `storageSetItem` takes key
 * and value as two separate arguments.
 */
export const storageSetItems = 'storage:setItems';
export const storageRemoveItem = 'storage:removeItem';
export const storageClear = 'storage:clear';
/**
 * Unlike the other storage names it is a request, answered with the stored pairs.
 */
export const StorageQueries = { Backup: 'storage:backup' } as const;

/**
 * Focus and visibility also have change events below; the idle and do-not-disturb states have none
 * there.
 */
export const DesktopStateQueries = {
  FocusState: 'desktop-state:get-focus-state',
  VisibilityState: 'desktop-state:get-visibility-state',
  IdleState: 'desktop-state:get-idle-state',
  DNDState: 'desktop-state:get-dnd-state',
} as const;

export const DesktopStateEvents = {
  FocusStateChanged: 'desktop-state:focus-state-changed',
  VisibilityStateChanged: 'desktop-state:visibility-state-changed',
} as const;

export const NetworkStateQueries = { InternetConnectionState: 'network:connection-state' } as const;
export const NetworkListenerCommands = { Start: 'network:start-listener', Stop: 'network:stop-listener' } as const;
export const NetworkListenerEvents = { NetworkChanged: 'network:network-changed' } as const;

/**
 * `CloseWebView` takes a whole number and is answered with a boolean. The other four are messages
 * without a reply.
 */
export const WebViewCommands = {
  AllowWebViewUrl: 'web-view:allow-webview-url',
  RegisterCleanablePartition: 'web-view:register-cleanable-partition',
  RegisterWebView: 'web-view:register-webview',
  UnregisterWebView: 'web-view:unregister-webview',
  CloseWebView: 'web-view:close-webview-gracefully',
} as const;

export const ShellCommands = { OpenExternal: 'shell:open-external' } as const;
export const ExtensionsStatus = { Enabled: 'extensions:enabled', Disabled: 'extensions:disabled' } as const;
export const ShortcutsStateEvents = { FeatureEnabled: 'shortcuts:feature-enabled' } as const;
export const ShortcutsEvents = { Pressed: 'shortcuts:pressed' } as const;
/**
 * The double colon belongs to the text, here and in `hostPageLeft`.
 */
export const platformShowActiveWindow = 'platform::show-active-window';
/** A host page begins or is lost. Whoever keeps what an earlier one has told forgets it. */
export const hostPageLeft = 'platform::host-page-left';
export const REFRESH = 'updater:refresh';

/**
 * Pushed to the popup, carrying its own messages and bus records alike.
 */
export const notificationWindowAction = 'notification-window:serviceAction';
/**
 * The opposite direction, from the popup. Its payloads are checked by type, so a new message type
 * with a payload worth checking needs an entry in `popupChannels`.
 */
export const notificationWindowEvent = 'notification-window:serviceEvent';

/** The types of the popup's own messages. A message of any other type is a bus record. */
export const NotificationWindowMessageTypes = {
  Environment: 'environment',
  WindowStateUpdate: 'window-state-update',
  LogInfo: 'log-info',
  Initialized: 'notifications-window-initialized',
} as const;

export const LoggerQueries = { Export: 'logger:export-logs' } as const;
export const EnablePerformanceMetrics = { FeatureEnabled: 'metrics:feature-enabled' } as const;
/**
 * This text and the next have no prefix before a colon, so code that sorts names by prefix must
 * allow for them.
 */
export const registerDiagnosticHandler = 'register-diagnostic-handler';
export const clearDiagnosticHandlers = 'clear-diagnostic-handlers';
