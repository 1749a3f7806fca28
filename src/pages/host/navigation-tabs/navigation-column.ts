/*
 * Fills a top and a bottom list with the components registered in NavigationTabsService and marks
 * the line between them while the top list overflows. Every new list clears its container and
 * creates all elements again, so nothing kept inside a tab's element survives a registration. The
 * column also reports the pointer to MainNavbarHoveredService and takes that report back when it
 * is destroyed.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  type OnInit,
  signal,
  ViewContainerRef,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import type { Observable } from 'rxjs';
import { assertIsDefined } from '#shared/assertions/assert';
import { StrellScrollbar } from '../../kit/scrollbar';
import { MainNavbarHoveredService } from './main-navbar-hovered-service';
import type { NavigationTabItem } from './navigation-tab';
import { NavigationTabsService } from './navigation-tabs-service';

@Component({
  selector: 'app-navigation-column',
  imports: [StrellScrollbar, TranslocoPipe],
  template: `
    <nav
      [attr.aria-label]="'CORE.FRAME.NAVIGATION' | transloco"
      (pointerenter)="navbar.setNavbarHovered(true)"
      (pointerleave)="navbar.setNavbarHovered(false)"
    >
      <strell-scrollbar>
        <div #topList class="list"><ng-container #topTabsContainer /></div>
      </strell-scrollbar>
      <hr [class.m-shown]="overflows()">
      <div class="list"><ng-container #bottomTabsContainer /></div>
    </nav>
  `,
  styleUrl: './navigation-column.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NavigationColumnComponent implements OnInit {
  private readonly tabs = inject(NavigationTabsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly topTabsContainer = viewChild('topTabsContainer', { read: ViewContainerRef });
  private readonly bottomTabsContainer = viewChild('bottomTabsContainer', { read: ViewContainerRef });
  private readonly topList = viewChild.required<ElementRef<Element>>('topList');
  private readonly scrollbar = viewChild.required(StrellScrollbar);
  private readonly scrollArea = viewChild.required(StrellScrollbar, { read: ElementRef });

  protected readonly navbar = inject(MainNavbarHoveredService);
  protected readonly overflows = signal(false);

  constructor() {
    // The scroll area and the list can only be measured once they are rendered; in the constructor
    // their queries have no result yet.
    afterNextRender(() => this.watchOverflow());
    // No "pointerleave" comes when the frame goes from under the pointer.
    this.destroyRef.onDestroy(() => this.navbar.setNavbarHovered(false));
  }

  /**
   * The template has been created by now, so the container queries resolve; in the constructor
   * both would still be undefined.
   */
  ngOnInit(): void {
    this.show(this.tabs.topTabs$, 'topTabsContainer');
    this.show(this.tabs.bottomTabs$, 'bottomTabsContainer');
  }

  private show(list$: Observable<NavigationTabItem[]>, place: 'topTabsContainer' | 'bottomTabsContainer'): void {
    const container = this[place]();
    assertIsDefined(container, place);
    list$.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((items) => {
      // Destroys the old elements, which also runs the onDestroy callbacks that their initialize()
      // has set.
      container.clear();
      for (const item of items) {
        const element = container.createComponent(item.component);
        // Runs before the element's first change detection, so a default tab has its model when
        // its inputs to the view are first checked.
        item.initialize?.(element);
      }
    });
  }

  /** The window's size, the calls panel and a tab that comes, goes or grows all change what fits. */
  private watchOverflow(): void {
    // An observer also reports once when it begins to observe, so overflows gets its first value
    // without any resize.
    const sizes = new ResizeObserver(() => this.overflows.set(this.scrollbar().overflows()));
    sizes.observe(this.scrollArea().nativeElement);
    sizes.observe(this.topList().nativeElement);
    // Without this the observer would go on calling back for a column that is gone.
    this.destroyRef.onDestroy(() => sizes.disconnect());
  }
}
