/*
 * Adapts the host's services to a part of the interop object through which the agent application
 * reaches its host. Streams go through forAgent, which ends them with ended$. The latest feature
 * paths and the own presence status are kept in local variables, so that the agent can ask for
 * them synchronously. Contacts come from the roster, either on request or as a stream that a
 * tracking flag opens and shuts.
 */
import { inject } from '@angular/core';
import { filter, map, type Observable, skip, takeUntil, tap } from 'rxjs';
import type { HostContact, KessaInteropService } from '#agent';
import { NotificationConstants } from '#shared/channels/notification-constants';
import { ofBusType } from '#shared/channels/of-bus-type';
import { CoreLoggerLabels } from '#shared/logging/log-entry';
import type { Contact } from '#shared/service-api/records';
import { PluginBus } from '../bus/plugin-bus';
import { ContactsApi } from '../contacts/contacts-api';
import { statusOf } from '../contacts/presence';
import { CORE_API } from '../registry/plugin-context';
import type { AgentModule } from './agent-module';

/**
 * Without a phone number the list of numbers is empty. A null email becomes undefined, but an
 * empty string would stay, since ?? replaces only null and undefined.
 */
function toHostContact({ id, displayName, phoneNumber, email, jobTitle, presence }: Contact): HostContact {
  return {
    id,
    imUserId: id,
    name: displayName,
    destinationType: 'Company',
    numbers: phoneNumber ? [{ type: 'landline', value: phoneNumber }] : [],
    emailAddress: email ?? undefined,
    title: jobTitle,
    // An "unknown" would outrank what the contact center knows of an agent.
    presence: presence?.status && { status: statusOf({ presence }) },
  };
}

/** The members of the interop object that the host's services answer, until `ended$`. */
export function injectHostInterop(agent: AgentModule, ended$: Observable<unknown>) {
  const { appWindowService, diagnosticService, featureFlagsService, languageService, logger, networkService } =
    inject(CORE_API);
  const contacts = inject(ContactsApi);
  const bus = inject(PluginBus);

  // takeUntil ends a stream at the first value of ended$; a mere completion of ended$ would leave
  // it running.
  const forAgent = <Value>(stream: Observable<Value>) => stream.pipe(takeUntil(ended$));

  // Until a first list arrives no feature counts as enabled, and getPresence likewise answers
  // 'unknown' until the own contact is known.
  let features: string[] = [];
  let presence = 'unknown';
  let isTrackingContacts = false;
  forAgent(featureFlagsService.featuresChange$).subscribe((paths) => (features = paths));
  forAgent(contacts.currentContact$).subscribe((own) => (presence = own.presence.status));

  return {
    language$: forAgent(languageService.language$).pipe(tap(agent.storeLanguage)),
    offline$: forAgent(networkService.offline$),
    // Being online from the start is no news, and would hide an error of the hub.
    online$: forAgent(networkService.isOnline$.pipe(skip(1), filter(Boolean))),
    isAppWindowResizing$: forAgent(appWindowService.isAppWindowResizing$),
    selectChat$: forAgent(bus.notification$.pipe(ofBusType(NotificationConstants.openCcaChat))).pipe(
      map(({ payload }) => payload.id),
    ),

    contacts$: forAgent(contacts.roster.value$).pipe(
      filter(() => isTrackingContacts),
      map((roster) => roster.map(toHostContact)),
    ),
    getContacts: () => contacts.roster.value.map(toHostContact),
    // The flag is tested when the roster emits, so starting sends nothing by itself: a present
    // subscriber to contacts$ gets the next change, and getContacts gives the state until then.
    startContactsTracking: () => (isTrackingContacts = true),
    stopContactsTracking: () => (isTrackingContacts = false),
    getPresence: () => presence,

    // Features are looked up by path: 'dualCallWieldingMode' becomes
    // 'cca.dualCallWieldingMode.softPhone', while a name such as 'x' becomes 'cca.x'.
    isFeatureEnabled: (name) =>
      features.includes(name === 'dualCallWieldingMode' ? `cca.${name}.softPhone` : `cca.${name}`),
    registerDiagnosticUrl: (endpoint) => diagnosticService.registerDiagnosticHandlers([endpoint]),
    // The level picks the logger's method, with 'trace' going to debug. Only undefined contents
    // are left out; null or 0 is still logged.
    logMessage: ({ level, logContext, message, contents }) =>
      logger[level === 'trace' ? 'debug' : level]({
        label: CoreLoggerLabels.CCAAgent,
        message: `[${logContext}] ${message}`,
        data: contents === undefined ? [] : [contents],
      }),
  } satisfies Partial<KessaInteropService>;
}
