/*
 * Turns the backend's session record into the shapes of the app's model. mapSessionDetails joins
 * the results of the other mappers, which copy plain fields and look up the rest by name in the
 * systemSettings list. A missing session is accepted throughout and leads to defaults or undefined
 * fields.
 */
import type { BackendSession, SystemSettingName } from '#shared/contact-center/session';
import {
  type AgentInfo,
  AgentStatusPresets,
  type Session,
  type SessionDetails,
  type StatusOption,
  statusOption,
  UserScope,
} from '../model';

/**
 * The first entry of that name wins; a missing session, list or entry gives undefined.
 */
export function getSystemSetting(session: BackendSession | undefined, name: SystemSettingName): string | undefined {
  return session?.systemSettings?.find((setting) => setting.name === name)?.value;
}

export function mapSession(session?: BackendSession): Session {
  if (!session)
    return {
      forceToAvailable: false,
      notSetTime: 0,
      wrapUpTime: 0,
      userScope: UserScope.Agent,
      teamId: -1,
      officeId: -1,
    };
  const { sessionId, externalizedSessionId, signalRUrl, dashboardConfigUrl, emailUrl, emailODataUrl } = session;
  const { monitoringHubUrl, monitoringApiUrl, teamId, officeId, clientId } = session;
  // Settings are looked up as text and converted here: 'True' and 'true' both turn
  // forceToAvailable on, while any other text or a missing setting leaves it off. An interval of
  // '30' becomes 30, and an absent one 0.
  return {
    sessionId,
    externalizedSessionId,
    signalRUrl,
    dashboardConfigUrl,
    emailUrl,
    emailODataUrl,
    monitoringHubUrl,
    monitoringApiUrl,
    teamId,
    officeId,
    clientId,
    userScope: session.userScope || UserScope.Agent,
    username: getSystemSetting(session, 'userName'),
    forceToAvailable: getSystemSetting(session, 'autoAvailEnabled')?.toLowerCase() === 'true',
    notSetTime: Number(getSystemSetting(session, 'normalNotSetInterval') ?? 0),
    wrapUpTime: Number(getSystemSetting(session, 'normalWrapUpInterval') ?? 0),
    agentTimeZone: getSystemSetting(session, 'agentTimeZone'),
    companyTimeZone: getSystemSetting(session, 'companyTimeZone'),
  };
}

export function mapAgentInfo(session?: BackendSession): AgentInfo {
  return { name: getSystemSetting(session, 'userName'), number: getSystemSetting(session, 'phoneExt') };
}

/**
 * Without a session the agent starts as not ready.
 */
export function mapInitialAgentStatus(session?: BackendSession): StatusOption {
  return session ? statusOption(session.initialAgentState) : AgentStatusPresets.NOT_READY;
}

export function mapSessionDetails(session?: BackendSession): SessionDetails {
  return {
    agentStatus: mapInitialAgentStatus(session),
    session: mapSession(session),
    agentInfo: mapAgentInfo(session),
  };
}
