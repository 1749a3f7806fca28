/*
 * Puts the Angular router behind methods that navigate, that tell whether a path is active and
 * that offer navigation events as streams. initialize() has to hand in the router once. Streams
 * built on router$ may be subscribed to earlier and simply wait for it, whereas navigating,
 * isPathActive() and the two getters of prepared pipes assert that it is there. isUnderBasePath()
 * works without it, as it reads the path from Location.
 */
import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { NavigationEnd, type NavigationExtras, type Router, RoutesRecognized } from '@angular/router';
import {
  asapScheduler,
  filter,
  map,
  type Observable,
  observeOn,
  ReplaySubject,
  type Subscription,
  switchMap,
  take,
} from 'rxjs';
import { assertIsDefined } from '#shared/assertions/assert';
import { AppRoutes } from '../routing/app-routes';

const isUnderMain = <Event extends { url: string }>({ url }: Event) => url.startsWith(`/${AppRoutes.main}`);

/** An address's path, ended so that only whole segments match. */
const segmentsOf = (url: string) => `${url.replace(/[?#;].*/, '')}/`;

/** The router as the plugins see it. It is handed in later, because its routes lead back to the plugins. */
@Injectable({ providedIn: 'root' })
export class LocationService {
  private readonly location = inject(Location);
  /**
   * Replays the router, so it does not matter whether a subscriber comes before or after
   * initialize().
   */
  private readonly router$ = new ReplaySubject<Router>(1);
  private readonly navigationEnd$ = this.router$.pipe(
    switchMap((router) => router.events),
    filter((event) => event instanceof NavigationEnd),
  );
  private router?: Router;
  private mainRoutePipe?: Observable<NavigationEnd>;
  private initialRoutePipe?: Observable<RoutesRecognized>;

  initialize(router: Router): void {
    if (this.router) throw new Error('LocationService is already initialized');
    this.router = router;
    this.mainRoutePipe = this.navigationEnd$.pipe(filter(isUnderMain));
    // Router events are not replayed: a subscriber gets the first main route recognized after it
    // subscribed, so it must be there before the first navigation to get that one.
    this.initialRoutePipe = router.events.pipe(
      filter((event) => event instanceof RoutesRecognized),
      filter(isUnderMain),
      take(1),
    );
    // Comes last because it wakes the waiting subscribers, who may at once call methods that need
    // the fields set above.
    this.router$.next(router);
  }

  /**
   * For "chat", the path "/main/chat/amara?a=b" is cut to "/main/chat/amara/" and matches
   * "/main/chat/", while "/main/chatview/" does not.
   */
  isUnderBasePath(segment: string): boolean {
    return segmentsOf(this.location.path()).startsWith(`/${AppRoutes.main}/${segment}/`);
  }

  listenAuthorizedNavigationEvents$(): Observable<boolean> {
    return this.navigationEnd$.pipe(
      filter(isUnderMain),
      map(() => true),
      observeOn(asapScheduler),
    );
  }

  /**
   * Emits after every finished navigation: true without a fragment, else whether the fragment's
   * segments occur anywhere in the address. So "chat" also matches "/main/contact-center/chat",
   * unlike in isUnderBasePath(). The address is the one asked for, before redirects, and listeners
   * run outside the router's own event dispatch.
   */
  listenNavigation$(fragment = ''): Observable<boolean> {
    return this.navigationEnd$.pipe(
      map(({ url }) => !fragment || segmentsOf(url).includes(`/${fragment}/`)),
      observeOn(asapScheduler),
    );
  }

  navigateToPluginUrl(...segments: string[]): Promise<boolean> {
    return this.navigate([AppRoutes.main, ...segments]);
  }

  navigateToUrl(...segments: string[]): Promise<boolean> {
    return this.navigate(segments);
  }

  /**
   * skipLocationChange leaves the browser's address as it was while the page is shown.
   */
  navigateToAuthentication(): Promise<boolean> {
    return this.navigate([AppRoutes.authentication], { skipLocationChange: true });
  }

  navigateToAuthenticationFailed(): void {
    void this.navigate([AppRoutes.authenticationFailed]);
  }

  navigate(commands: readonly unknown[], extras?: NavigationExtras): Promise<boolean> {
    return this.requireRouter().navigate(commands, extras);
  }

  /** For an address as the router wrote it: as a command, its query and its escapes would be escaped again. */
  navigateByUrl(url: string): Promise<boolean> {
    return this.requireRouter().navigateByUrl(url);
  }

  /**
   * "subset" also accepts pages below the given one. The address counts from the root, so it has
   * to include the main route, unlike the segment for isUnderBasePath().
   */
  isPathActive(url: string): boolean {
    return this.requireRouter().isActive(url, {
      paths: 'subset',
      matrixParams: 'ignored',
      queryParams: 'ignored',
      fragment: 'ignored',
    });
  }

  /**
   * Hears only navigations asked for under the main route, and calls back within the router's
   * event dispatch, without the delay of listenNavigation$().
   */
  subscribeToNavigationEndEvents(callback: (event: NavigationEnd) => void): Subscription {
    assertIsDefined(this.mainRoutePipe, 'mainRoutePipe');
    return this.mainRoutePipe.subscribe(callback);
  }

  listenInitialRoute(): Observable<RoutesRecognized> {
    assertIsDefined(this.initialRoutePipe, 'initialRoutePipe');
    return this.initialRoutePipe;
  }

  private requireRouter(): Router {
    assertIsDefined(this.router, 'router');
    return this.router;
  }
}
