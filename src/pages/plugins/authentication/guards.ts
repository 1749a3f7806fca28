/*
 * Two route guards that follow loggedIn$, one for pages that need a signed-in user and one for
 * pages that need nobody to be signed in.
 */
import { Injectable, inject } from '@angular/core';
import { type CanActivate, Router, type UrlTree } from '@angular/router';
import { map, type Observable } from 'rxjs';
import { AuthenticationPluginApi } from './authentication-plugin-api';

@Injectable({ providedIn: 'root' })
export class AuthenticationGuardService implements CanActivate {
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly router = inject(Router);

  canActivate(): Observable<true | UrlTree> {
    // loggedIn$ holds a current value, so the router gets its answer at once. A UrlTree redirects,
    // where false would only cancel the navigation.
    return this.authentication.loggedIn$.pipe(map((loggedIn) => loggedIn || this.router.parseUrl('/authentication')));
  }
}

@Injectable({ providedIn: 'root' })
export class NotAuthenticatedGuardService implements CanActivate {
  private readonly authentication = inject(AuthenticationPluginApi);

  canActivate(): Observable<boolean> {
    return this.authentication.loggedIn$.pipe(map((loggedIn) => !loggedIn));
  }
}
