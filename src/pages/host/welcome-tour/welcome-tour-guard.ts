/*
 * Lets the tour's route open only while the tour is due, and otherwise redirects to the blank
 * page.
 */
import { Injectable, inject } from '@angular/core';
import { type CanActivate, Router, type UrlTree } from '@angular/router';
import { AppRoutes } from '../routing/app-routes';
import { WelcomeTourService } from './welcome-tour-service';

@Injectable({ providedIn: 'root' })
export class WelcomeTourGuard implements CanActivate {
  private readonly tour = inject(WelcomeTourService);
  private readonly router = inject(Router);

  canActivate(): true | UrlTree {
    // Reads a stored value, false until `shouldBeShown$` has emitted.
    return this.tour.shouldBeShown || this.router.parseUrl(AppRoutes.blank);
  }
}
