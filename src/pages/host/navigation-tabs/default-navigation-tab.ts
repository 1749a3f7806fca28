/*
 * Shows one navigation tab from a model that is handed in after creation, and navigates to its
 * route. The view state joins the model's visibility, its badge as a counter and whether the
 * current path lies under its route, which is asked again after each navigation. open() publishes
 * each route on tabClick$, even when no navigation follows.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { combineLatest, map, of, ReplaySubject, Subject, startWith, switchMap } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { StrellIcon } from '../../kit/icon';
import { StrellTooltip } from '../../kit/tooltip';
import { LocationService } from '../navigation/location-service';
import type { NavigationTabBadge, NavigationTabModel } from './navigation-tab';

const counterClasses = { blue: 'blue', orange: 'orange strell-counter_warning', red: 'red strell-counter_dangerous' };
const highestCount = 99;

/**
 * Shared by all tabs of the module, so that counter ids differ even when several columns show the
 * same tab.
 */
let nextId = 0;

function toCounter(badge: NavigationTabBadge | undefined) {
  if (!badge?.value || badge.value === '0') return undefined;
  // 100 and "250" become "99+", while 99 stays "99". Text that is no number gives NaN, fails the
  // comparison and is shown as it is.
  const text = Number(badge.value) > highestCount ? `${highestCount}+` : String(badge.value);
  return { text, classes: counterClasses[badge.type ?? 'blue'] };
}

@Component({
  selector: 'app-default-navigation-tab',
  imports: [StrellIcon, StrellTooltip, TranslocoPipe],
  templateUrl: './default-navigation-tab.html',
  styleUrl: './default-navigation-tab.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DefaultNavigationTabComponent {
  private readonly location = inject(LocationService);
  private readonly logger = inject(LoggerService);
  private readonly models = new ReplaySubject<NavigationTabModel>(1);
  private readonly clicks = new Subject<string>();

  readonly tabClick$ = this.clicks.asObservable();

  protected readonly counterId = `tab-counter-${nextId++}`;
  /**
   * The state is undefined until a model's streams have all emitted. A late badge does not hold
   * the tab back, because its counter starts as undefined, but a late isVisible$ does.
   */
  protected readonly tab = toSignal(
    this.models.pipe(
      switchMap((model) =>
        combineLatest({
          model: of(model),
          isVisible: model.isVisible$ ?? of(true),
          counter: (model.badge$ ?? of(undefined)).pipe(map(toCounter), startWith(undefined)),
          isActive: this.location.listenNavigation$().pipe(
            startWith(true),
            map(() => this.location.isUnderBasePath(model.navigationRoute)),
          ),
        }).pipe(startWith(undefined)),
      ),
    ),
  );

  setTabModel(model: NavigationTabModel): void {
    this.models.next(model);
  }

  protected open(route: string, isActive: boolean): void {
    // Comes before the check, because a click on the active tab must be published too.
    this.clicks.next(route);
    if (isActive) return;
    this.logger.debug(`User clicked on plugin tab: ${route}`);
    // "voice/calls" goes in as "voice" and "calls"; as a single command behind the main route its
    // slash would be escaped.
    void this.location.navigateToPluginUrl(...route.split('/'));
  }
}
