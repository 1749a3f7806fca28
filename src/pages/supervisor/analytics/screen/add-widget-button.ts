/*
 * Shows the button that opens the dialog for a new widget, and holds it back once the dashboard is
 * full. The widget count of the grid drives `isFull`, which sets the tooltip and the disabled
 * state and is asked again on a click.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { map } from 'rxjs';
import { StrellIcon } from '#pages/kit/icon';
import { StrellTooltip } from '#pages/kit/tooltip';
import { AddWidgetService } from '../add-widget/add-widget-service';
import { DashboardGridService } from '../grid/dashboard-grid-service';

/**
 * The 25th widget can still be added; with 25 in place the button is disabled.
 */
const maxWidgets = 25;

@Component({
  selector: 'app-add-widget-button',
  imports: [StrellIcon, StrellTooltip, TranslocoPipe],
  // It keeps the focus when it is disabled, so that the keyboard gets the tooltip too.
  template: `
    <button
      type="button"
      class="strell-button"
      autotest-selector="add-widget-button"
      strellTooltipSide="bottom"
      [strellTooltip]="isFull() ? ('RTD.DASHBOARD.INFO.MAX_NUMBER_OF_WIDGETS' | transloco) : ''"
      [attr.aria-disabled]="isFull()"
      (click)="open()"
    >
      <strell-icon name="add" />
      {{ 'RTD.DASHBOARD.ADD_WIDGET' | transloco }}
    </button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddWidgetButtonComponent {
  private readonly addWidget = inject(AddWidgetService);

  protected readonly isFull = toSignal(
    inject(DashboardGridService).widgetCount$.pipe(map((count) => count >= maxWidgets)),
  );

  protected open(): void {
    // `aria-disabled` tells assistive technology about the state but doesn't stop clicks, so the
    // limit has to be checked here.
    if (!this.isFull()) void this.addWidget.openCreateWidgetModal();
  }
}
