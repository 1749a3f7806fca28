/*
 * Runs the options menu of one tile: its open state, its focus and the delete command. The menu
 * closes when the focus leaves it, and also before a deletion is requested. The request goes to
 * DashboardGridService by the widget's id, and the grid component that listens there takes the
 * tile away.
 */
import { CdkMenu, CdkMenuItem } from '@angular/cdk/menu';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellIcon } from '#pages/kit/icon';
import type { DashboardWidget } from '#shared/contact-center/dashboard';
import { DashboardGridService } from '../grid/dashboard-grid-service';
import { RtdLogger } from '../rtd-logger';

@Component({
  selector: 'app-base-widget-options',
  imports: [CdkMenu, CdkMenuItem, StrellIcon, TranslocoPipe],
  templateUrl: './base-widget-options.html',
  styleUrl: './base-widget-options.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BaseWidgetOptionsComponent {
  private readonly grid = inject(DashboardGridService);
  private readonly logger = inject(RtdLogger);
  private readonly menu = viewChild(CdkMenu);

  readonly widget = input.required<DashboardWidget>();

  protected readonly isOpen = signal(false);

  constructor() {
    // Runs again when the query finds another CdkMenu, so the focus goes into the menu each time
    // one is drawn. Without a menu nothing happens.
    afterRenderEffect(() => {
      const menu = this.menu();
      // Once: it reads the item that is active, which the arrow keys change.
      untracked(() => menu?.focusLastItem());
    });
  }

  /**
   * relatedTarget is the element that gets the focus next. It is null when the focus goes nowhere
   * within the page, and that closes the menu too.
   */
  protected closeUnlessInside(anchor: HTMLElement, { relatedTarget }: FocusEvent): void {
    if (!(relatedTarget instanceof Node && anchor.contains(relatedTarget))) this.isOpen.set(false);
  }

  protected deleteWidget(): void {
    const widget = this.widget();
    this.isOpen.set(false);
    if (widget.id) this.grid.deleteWidgetById(widget.id);
    else this.logger.error('Widget id is not defined, cannot delete widget', 'BaseWidgetOptionsComponent', widget);
  }
}
