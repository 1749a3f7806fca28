/*
 * Turns a plugin's tab model or own component into an item for NavigationTabsService and keeps the
 * route last clicked on a default tab. The work on the element waits in the item's initialize
 * callback, which runs for each element made from it. Custom tabs only get their classes there;
 * their clicks are not followed.
 */
import { type ComponentRef, Injectable, inject, type Type } from '@angular/core';
import { BehaviorSubject, map, type Observable } from 'rxjs';
import { DefaultNavigationTabComponent } from './default-navigation-tab';
import type { NavigationTabModel } from './navigation-tab';
import { NavigationTabsService } from './navigation-tabs-service';

/**
 * classList.add() throws for an empty name or one with white space, hence the split and the
 * filter.
 */
function addClasses({ location }: ComponentRef<unknown>, names: string): void {
  (location.nativeElement as HTMLElement).classList.add(...names.split(/\s+/).filter(Boolean));
}

/** Where the plugins register their tabs. A tab is never removed: its plugin hides it. */
@Injectable({ providedIn: 'root' })
export class MainNavigationService {
  private readonly tabs = inject(NavigationTabsService);
  /**
   * Keeps its value, so a late subscriber to listenNavigationAttempts$() also learns of the click
   * before it.
   */
  private readonly lastClickedRoute = new BehaviorSubject('');

  addDefaultTab(model: NavigationTabModel, order: number, position?: string): void {
    if (!model.iconSource) throw new Error('Icon must be specified on tab registration');
    if (!model.navigationRoute) throw new Error('Route must be specified on tab registration');

    this.tabs.addTabItem({
      order,
      position,
      component: DefaultNavigationTabComponent,
      initialize: (element) => {
        element.instance.setTabModel(model);
        // "voice/calls" gives the class "calls-tab".
        addClasses(element, `${model.navigationRoute.split('/').at(-1)}-tab`);
        const clicks = element.instance.tabClick$.subscribe((route) => this.lastClickedRoute.next(route));
        // Each rebuild of the column makes a new element with a new subscription, so this one has
        // to end with its element.
        element.onDestroy(() => clicks.unsubscribe());
      },
    });
  }

  addCustomTab(component: Type<unknown>, order: number, cssClass: string, position?: string): void {
    this.tabs.addTabItem({ order, position, component, initialize: (element) => addClasses(element, cssClass) });
  }

  /** Now and at each click on a default tab, also the active one: whether its route ends with the suffix. */
  listenNavigationAttempts$(suffix = ''): Observable<boolean> {
    return this.lastClickedRoute.pipe(map((route) => route.endsWith(suffix)));
  }
}
