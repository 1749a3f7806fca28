/*
 * Opens sessions for agents and tells the client what it needs to work in them.
 * `createMirrowSession` checks the access token, the pod and the phone in that order, then calls
 * `openSession`. The latter checks nothing itself: its callers, here and on the plain page, must
 * have established who the agent is. It opens the session in the center, sets its cookie and
 * returns the settings and addresses.
 */
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import { type BackendSession, type SystemSettingName, signInEndpoints } from '#shared/contact-center/session';
import { scopes } from '#shared/service-api/scopes';
import type { Agent } from '../center/agent';
import { podId } from '../center/settings';
import { emailPaths } from '../email/requests';
import { hubsPath } from '../hubs/routes';
import { isSupervisor, monitoringPath } from '../monitoring/supervisors';
import { BackendRefusal, type BackendRequest, openRoutes } from './route';

const timeZone = Intl.DateTimeFormat().resolvedOptions().timeZone;

/**
 * A caller that passes `cookie` hands the center the one to use for the session. In both cases the
 * client is sent the cookie that the session then has.
 */
export function openSession(
  agent: Agent,
  { center, origin, setCookie }: Pick<BackendRequest, 'center' | 'origin' | 'setCookie'>,
  cookie?: string,
): BackendSession {
  const session = center.openSession(agent, cookie);
  setCookie(session.cookie);
  // The record's type demands a value for each `SystemSettingName`, so a new name does not compile
  // until it has one here. The values go out as strings: `true` becomes `"true"`.
  const settings: Record<SystemSettingName, unknown> = {
    userName: agent.person.displayName,
    phoneExt: agent.extension,
    autoAvailEnabled: center.settings.autoAvailable,
    normalNotSetInterval: center.settings.notSetSeconds,
    normalWrapUpInterval: center.settings.wrapUpSeconds,
    agentTimeZone: timeZone,
    companyTimeZone: 'America/New_York',
  };
  // For anyone but a supervisor this is undefined, and the three monitoring addresses then drop
  // out of the JSON.
  const monitoringUrl = isSupervisor(agent) ? origin + monitoringPath : undefined;
  return {
    sessionId: session.id,
    initialAgentState: agent.state.status,
    systemSettings: Object.entries(settings).map(([name, value]) => ({
      name: name as SystemSettingName,
      value: String(value),
    })),
    signalRUrl: origin + hubsPath,
    emailUrl: origin + emailPaths.actions,
    emailODataUrl: origin + emailPaths.queries,
    dashboardConfigUrl: monitoringUrl,
    monitoringApiUrl: monitoringUrl,
    monitoringHubUrl: monitoringUrl,
    userScope: agent.scope,
    teamId: 1,
    officeId: 1,
    clientId: 4100,
  };
}

export const signInRoutes = openRoutes(signInEndpoints, {
  applicationConfig: ({ center }) => ({
    chatEnabled: true,
    multichatEnabled: true,
    emailEnabled: true,
    dualCallWieldingEnabled: true,
    signalrReconnectTime: center.settings.reconnectMs,
    logLevels: ['error', 'warn', 'info', 'debug'],
  }),

  async createMirrowSession(request) {
    const { center, provider, body } = request;
    const access = await (await provider()).accessOf(body.accessToken);
    // Counts down the sign-ins that are to fail: at 2, the next two are refused whatever their
    // token, and the third is judged by its token. No `await` stands between reading and lowering
    // the count, so two requests at once cannot use up the same refusal.
    const isRefused = center.settings.refusedSignIns > 0;
    if (isRefused) center.settings.refusedSignIns--;
    // A token that gives no access and one without the voice scope fail alike, with the same 401.
    if (isRefused || !access?.scopes.has(scopes.voice)) {
      throw new BackendRefusal(401, BackendErrorCode.ACCESS_DENIED, 'The access token is not valid.');
    }
    const agent = center.agentOf(access.account.contact.id);
    if (!agent || body.podId !== String(podId)) {
      throw new BackendRefusal(403, BackendErrorCode.ACCESS_DENIED, 'This pod has no such agent.');
    }
    // Must equal the extension exactly, unlike on the plain page, where `checkPhone` only looks at
    // the form of the number.
    if (body.phoneNumber !== agent.extension) {
      throw new BackendRefusal(400, BackendErrorCode.PHONE_EXT_IS_INVALID, 'That is not the phone of this agent.');
    }
    return openSession(agent, request);
  },
});
