/*
 * Declares the shapes of a signed-in agent's session and the default values of the application's
 * configuration. `SessionDetails` joins the agent's status, the session and the agent's name and
 * number.
 */
import { type BackendAppConfig, UserScope } from '#shared/contact-center/session';
import type { StatusOption } from './statuses';

export { UserScope };

export enum SignalRConnectionStatus {
  disconnected = 'disconnected',
  connected = 'connected',
  connecting = 'connecting',
  reconnecting = 'reconnecting',
}

export type AppMode = 'mirrow' | 'sso' | 'web';

export interface StatusSettings {
  forceToAvailable: boolean;
  /** Seconds. */
  notSetTime: number;
  /** Seconds. */
  wrapUpTime: number;
}

/**
 * A session carries the status settings itself, so it can be passed wherever `StatusSettings` is
 * expected. Besides those, only the user scope is required; readers must allow for the absence of
 * the rest.
 */
export interface Session extends StatusSettings {
  sessionId?: string;
  externalizedSessionId?: string;
  username?: string;
  signalRUrl?: string;
  dashboardConfigUrl?: string;
  emailUrl?: string;
  emailODataUrl?: string;
  monitoringHubUrl?: string;
  monitoringApiUrl?: string;
  userScope: UserScope;
  teamId?: number;
  officeId?: number;
  clientId?: number;
  agentTimeZone?: string;
  companyTimeZone?: string;
  signOutUrl?: string;
}

export interface AgentInfo {
  name?: string;
  number?: string;
}

export interface SessionDetails {
  agentStatus: StatusOption;
  session: Session;
  agentInfo: AgentInfo;
}

/**
 * `AppConfig` takes its members from this object's type, so a key added here becomes a required
 * member there.
 */
export const defaultAppConfig = {
  eventLoggingEnabled: false,
  chatEnabled: false,
  multichatEnabled: false,
  emailEnabled: false,
  aiSummarisationEnabled: false,
  signalrReconnectTime: 5000,
  dualCallWieldingEnabled: false,
};

export type AppConfig = BackendAppConfig & typeof defaultAppConfig;
