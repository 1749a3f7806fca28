export const StartupArgumentNames = {
  MultipleInstances: 'm',
  DevTools: 'devtools',
  NotificationTimeout: 'ntimeout',
  UpdateChannel: 'update-channel',
  UserDataPath: 'user-data-path',
  RelaunchStamp: 'relaunch-stamp',
  AccessCode: 'access-code',
  CodeVerifier: 'code-verifier',
  CallMode: 'call-mode',
  Languages: 'languages',
  WaitFeatureFlagsEvent: 'wait-feature-flags-event',
  FeatureFlags: 'feature-flags',
  ForceLocalLocalization: 'force-local-localization',
  AutoLaunchedOnStartup: 'auto-launched-on-startup',
} as const;

export type CallMode = 'clickToCall' | 'webRtc';

export interface OpenDevToolsFor {
  main: boolean;
  authentication: boolean;
  notifications: boolean;
  meeting: boolean;
  meetingDashboard: boolean;
  embedded: boolean;
  annotations: boolean;
}

/** One parsed command line. `accessCode`, `codeVerifier`, `rawArguments` and `customLink` must never be logged. */
export interface ApplicationStartupOptions {
  multipleInstance: boolean;
  openDevToolsFor: OpenDevToolsFor;
  /** Milliseconds. */
  notificationTimeout?: number;
  updateChannel?: string;
  userDataPath?: string;
  /** When a crash had the application relaunched, in milliseconds since 1970. */
  relaunchStamp?: number;
  accessCode?: string;
  codeVerifier?: string;
  callMode?: CallMode;
  languages?: string[];
  waitFeatureFlagsEvent: boolean;
  featureFlags?: Record<string, unknown>;
  forceLocalLocalizationFiles: boolean;
  autoLaunchedOnStartup: boolean;
  /** The executable first. */
  rawArguments: readonly string[];
  /** The link that opened the application on macOS. */
  customLink?: string;
}
