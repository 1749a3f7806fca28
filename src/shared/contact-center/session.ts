/*
 * Holds the forms for opening a session and for working with it. A sign-in route answers with a
 * `BackendSession`, whose `sessionId` then fills the session routes and whose addresses lead to
 * the hubs and to the email, dashboard and monitoring services. Request bodies have Valibot
 * schemas that can be checked before sending, while answers are only typed.
 */
import * as v from 'valibot';
import { AgentAvailability, AgentStatus } from './agent-state';
import { answering, endpoint } from './endpoint';

/**
 * Member names and sent texts differ: `Agent` is 'None', which is a scope of its own and neither a
 * missing one nor `Unassigned`. Compare with the members rather than with the texts.
 */
export enum UserScope {
  Unassigned = 'Unassigned',
  Agent = 'None',
  TeamLead = 'Team',
  OfficeManager = 'Office',
  ContactCenterManager = 'Global',
  ContactCenterAdministrator = 'Admin',
  SystemAdministrator = 'Sysadmin',
}

export type SystemSettingName =
  | 'userName'
  | 'phoneExt'
  | 'autoAvailEnabled'
  | 'normalNotSetInterval'
  | 'normalWrapUpInterval'
  | 'agentTimeZone'
  | 'companyTimeZone';

export interface BackendSession {
  sessionId: string;
  externalizedSessionId?: string;
  initialAgentState: AgentStatus;
  /**
   * A list of pairs to be searched by name, and it may be missing. Values are text whatever the
   * setting: 'false' is truthy, and an interval has to be converted before calculating.
   */
  systemSettings?: { name: SystemSettingName; value: string }[];
  /** The hub client adds the protocol's own path. */
  signalRUrl: string;
  /**
   * This address and those that follow are optional, so check for one before building on it. The
   * paths in `dashboardPaths` are appended to `dashboardConfigUrl`, `monitoringApiUrl` or
   * `monitoringHubUrl`, and a missing one would turn into the text "undefined" in a template.
   */
  emailUrl?: string;
  emailODataUrl?: string;
  dashboardConfigUrl?: string;
  monitoringHubUrl?: string;
  monitoringApiUrl?: string;
  userScope?: UserScope;
  teamId?: number;
  officeId?: number;
  clientId?: number;
}

/**
 * Each setting may be missing, which is not the same as false: the reader has to decide what
 * undefined means for each.
 */
export interface BackendAppConfig {
  eventLoggingEnabled?: boolean;
  chatEnabled?: boolean;
  multichatEnabled?: boolean;
  emailEnabled?: boolean;
  aiSummarisationEnabled?: boolean;
  dualCallWieldingEnabled?: boolean;
  /** In milliseconds. */
  signalrReconnectTime?: number;
  logLevels?: string[];
  appInsights?: { instrumentationKey?: string; disableAjaxTracking?: boolean; disableFetchTracking?: boolean };
  /**
   * The index signature lets further options through with the type `unknown`, so they must be
   * narrowed before use.
   */
  sentry?: { dsn?: string; [option: string]: unknown };
}

export interface BackendActivity {
  activityName: string;
  /** 1: available, 2: answering calls, any other: not available. */
  availability: number;
}

/**
 * These flags, too, can be undefined as well as true or false. `clidName` and `clidNumber` are
 * optional separately, so one can come without the other.
 */
export interface BackendPersonalSettings {
  noneProvided?: boolean;
  btnRecCallVisible?: boolean;
  showChatVisitorIpAddress?: boolean;
  clidName?: string;
  clidNumber?: string;
  xferStatMode?: number;
  supervisedCallTransferTimeout?: number;
  unsupervisedCallTransferTimeout?: number;
  dialoutMsTimeout?: number;
  summarizationEnabled?: boolean;
  statusReturnEnabled?: boolean;
}

/**
 * Serves as a value and, through `v.literal`, as a check: the body of `createMirrowSession`
 * accepts exactly this text as its `providerId`.
 */
export const mirrowProviderId = 'tessmoor';

/**
 * Refuses an empty text before it gets into a request. It doesn't trim, so a single space passes.
 * A number fails as well: a numeric `podId`, such as that of an `AgentLocation`, has to be
 * converted to text first.
 */
const text = v.pipe(v.string(), v.nonEmpty());

/** The roads to a session, and what needs none. */
export const signInEndpoints = {
  applicationConfig: endpoint('GET', '/applicationConfig', { answer: answering<BackendAppConfig>() }),
  createMirrowSession: endpoint('POST', '/api/auth/mirrow/session', {
    body: v.object({ accessToken: text, phoneNumber: text, podId: text, providerId: v.literal(mirrowProviderId) }),
    answer: answering<BackendSession>(),
  }),
};

/** The roads of the page outside the desktop. */
export const webSignInEndpoints = {
  createSsoSession: endpoint('POST', '/api/auth/sso/session', {
    body: v.object({ code: text, podId: text }),
    answer: answering<{ sessionDetails: BackendSession; loggedOutUrl: string }>(),
  }),
  createWebSession: endpoint('POST', '/api/auth/mirrow/web/session', {
    body: v.object({ uCode: text, podId: v.optional(text), phoneNumber: text }),
    answer: answering<BackendSession & { signOutUrl: string }>(),
  }),
  registerPhone: endpoint('POST', '/api/session/:phoneNumber', {
    body: v.object({ phoneNumber: text }),
    answer: answering<BackendSession>(),
  }),
};

/**
 * Both fields are optional, so an answer without `Location` is possible and must be handled before
 * navigating. The capital letter is part of the name: `location` would be undefined.
 */
export interface PortalRedirect {
  type?: 'simulated';
  Location?: string;
}

/** The administrative portal's sign-in, which comes before `registerPhone`. */
export const portalEndpoints = {
  checkSession: endpoint('GET', '/api/admin/checkSession'),
  beginSignIn: endpoint('GET', '/api/oauth2/:referrer/', { answer: answering<PortalRedirect>() }),
  exchangeCode: endpoint('GET', '/api/oauth2/:referrer', { answer: answering<object>() }),
};

/** These need the backend's session cookie in the `Session` header. */
export const sessionEndpoints = {
  version: endpoint('GET', '/api/session/version', { answer: answering<string>() }),
  deleteSession: endpoint('DELETE', '/api/session/:sessionId'),
  keepAlive: endpoint('POST', '/api/session/keepalive/:sessionId', {
    body: v.object({ args: v.object({ sessionId: text }) }),
  }),
  setState: endpoint('POST', '/api/session/state/:sessionId', {
    body: v.object({
      agentStatus: v.enum(AgentStatus),
      agentAvailability: v.enum(AgentAvailability),
      activity: v.optional(text),
    }),
  }),
  activities: endpoint('GET', '/api/session/activities/:sessionId', { answer: answering<BackendActivity[]>() }),
  personalSettings: endpoint('GET', '/api/session/personal/settings/:sessionId', {
    answer: answering<BackendPersonalSettings>(),
  }),
};
