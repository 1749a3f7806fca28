/*
 * Maps the host window's addresses to screens and sets the guards in front of them. Screens behind
 * the sign-in share one pair of guards, while the authentication area waits just for the language.
 * Components are imported when their route is first opened, which keeps them out of the initial
 * load.
 */
import type { Routes } from '@angular/router';
import { AuthenticationGuardService, NotAuthenticatedGuardService } from '../../plugins/authentication/guards';
import { authenticationRoutes } from '../../plugins/authentication/routes';
import { joinMeetingRoutes, pluginAreaRoutes } from '../../plugins/routes';
import { callModeSelectionRoutes } from '../../plugins/voice/routes';
import { WelcomeTourGuard } from '../welcome-tour/welcome-tour-guard';
import { AppRoutes } from './app-routes';
import { LanguageInitializedGuard } from './language-initialized-guard';

/**
 * The language guard is repeated here because these routes stand beside the authentication route
 * and inherit nothing from it.
 */
const signedIn = [LanguageInitializedGuard, AuthenticationGuardService];

/**
 * The router takes the first match, so the wildcard has to stay last. The empty path needs a full
 * match, as an empty prefix would fit any address.
 */
export const routes: Routes = [
  // The address at which the window is opened counts as the empty path.
  ...['', 'index', 'index.html'].map((path) => ({
    path,
    pathMatch: 'full' as const,
    redirectTo: AppRoutes.authentication,
  })),
  {
    path: AppRoutes.authentication,
    canActivate: [LanguageInitializedGuard],
    children: [
      ...authenticationRoutes,
      {
        path: AppRoutes.joinMeeting,
        canActivate: [NotAuthenticatedGuardService],
        loadComponent: async () => (await import('../toasts/frame-wrapper')).FrameWrapperComponent,
        children: joinMeetingRoutes,
      },
    ],
  },
  {
    path: AppRoutes.welcomeTour,
    canActivate: [...signedIn, WelcomeTourGuard],
    loadChildren: async () => (await import('../welcome-tour/welcome-tour-module')).WelcomeTourModule,
  },
  {
    path: AppRoutes.callModeSelection,
    canActivate: signedIn,
    children: callModeSelectionRoutes,
  },
  {
    path: AppRoutes.main,
    canActivate: signedIn,
    // The plugin areas are children here, so they open inside the frame and behind its guards. The
    // copy of the contact center further down is no child and therefore brings the guards itself.
    loadComponent: async () => (await import('../frame/frame')).FrameComponent,
    children: pluginAreaRoutes,
  },
  // The contact center also opens over the whole window, without the frame.
  ...pluginAreaRoutes
    .filter(({ path }) => path === AppRoutes.contactCenter)
    .map((area) => ({ ...area, canActivate: signedIn })),
  {
    path: AppRoutes.loading,
    canActivate: signedIn,
    loadComponent: async () => (await import('../frame/loading')).LoadingComponent,
  },
  { path: '**', redirectTo: AppRoutes.loading },
];
