import type { ComponentRef, Type } from '@angular/core';
import type { Observable } from 'rxjs';
import type { IconName } from '#kit/icons';

export interface NavigationTabBadge {
  value?: number | string;
  type?: 'blue' | 'orange' | 'red';
}

export interface NavigationTabModel {
  iconSource: IconName;
  /** Also the tab's name for assistive technology. */
  tooltipTextLocalizationKey?: string;
  /** Below the main route, segments separated by "/". */
  navigationRoute: string;
  badge$?: Observable<NavigationTabBadge | undefined>;
  isVisible$?: Observable<boolean>;
}

export interface NavigationTabItem<Tab = unknown> {
  order: number;
  /** "bottom", or anything else for the top list. */
  position?: string;
  component: Type<Tab>;
  /** Applied to each element made for the item: every frame makes its own. */
  initialize?(element: ComponentRef<Tab>): void;
}
