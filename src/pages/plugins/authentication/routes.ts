import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { map } from 'rxjs';
import { pluginPaths } from '../registry/paths';
import { AuthenticationPluginApi } from './authentication-plugin-api';
import { SignInScreen } from './screen/sign-in-screen';

function onlySignedOut() {
  const start = inject(Router).createUrlTree(['main', pluginPaths.chat]);
  return inject(AuthenticationPluginApi).loggedIn$.pipe(map((loggedIn) => !loggedIn || start));
}

/** The children of the host's "authentication" route. After a failure the same screen says what went wrong. */
export const authenticationRoutes: Routes = [
  { path: '', pathMatch: 'full', component: SignInScreen, canActivate: [onlySignedOut] },
  { path: 'failed', component: SignInScreen, canActivate: [onlySignedOut] },
];
