import type { Route, Routes, UrlMatcher } from '@angular/router';
import { supervisorRoutes } from './contact-center/routes';
import { pluginPaths } from './registry/paths';

/** One route with and without an id, so that choosing an item keeps the list, its scroll position and the focus. */
const optionalId: UrlMatcher = (segments) => {
  const [id, ...rest] = segments;
  return rest.length > 0 ? null : { consumed: segments, posParams: id ? { id } : undefined };
};

/** @param children Tried before a segment is taken for an id of the area's own screen. */
const area = (path: string, loadComponent: Route['loadComponent'], children: Routes = []): Route => ({
  path,
  children: [...children, { matcher: optionalId, loadComponent }],
});

/** The areas inside the frame. Each is loaded when it is first opened. */
export const pluginAreaRoutes: Routes = [
  area(pluginPaths.chat, async () => (await import('./chat/chat-screen')).ChatScreen),
  area(pluginPaths.contacts, async () => (await import('./contacts/contacts-screen')).ContactsScreen),
  {
    ...area(
      pluginPaths.contactCenter,
      async () => (await import('./contact-center/contact-center-screen')).ContactCenterScreen,
      supervisorRoutes,
    ),
    loadComponent: async () => (await import('./contact-center/contact-center-area')).ContactCenterArea,
  },
  area(pluginPaths.callHistory, async () => (await import('./call-history/call-history-screen')).CallHistoryScreen),
  area(pluginPaths.plenova, async () => (await import('./meetings/meetings-screen')).MeetingsScreen),
  // The meeting area's former address.
  { path: 'plenova', pathMatch: 'full', redirectTo: pluginPaths.plenova },
  area(pluginPaths.portal, async () => (await import('./portal/portal-screen')).PortalScreen),
  area(pluginPaths.settings, async () => (await import('./settings/settings-screen')).SettingsScreen),
  area(pluginPaths.voicemails, async () => (await import('./voicemails/voicemails-screen')).VoicemailsScreen),
  // This application has none of these plugins.
  ...[
    pluginPaths.webinarDashboard,
    pluginPaths.callCenter,
    pluginPaths.files,
    pluginPaths.receptionist,
    pluginPaths.archiving,
  ].map((path) => ({
    path,
    children: [{ path: '**', redirectTo: `/main/${pluginPaths.chat}` }],
  })),
];

export const joinMeetingRoutes: Routes = [
  { path: '', loadComponent: async () => (await import('./meetings/join-meeting-screen')).JoinMeetingScreen },
];
