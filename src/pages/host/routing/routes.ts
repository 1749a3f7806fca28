import type { Routes } from '@angular/router';
import { authenticationRoutes } from '../../plugins/authentication/routes';
import { AppRoutes } from './app-routes';
import { LanguageInitializedGuard } from './language-initialized-guard';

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
    children: authenticationRoutes,
  },
];
