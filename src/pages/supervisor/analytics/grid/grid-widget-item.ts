import type { DashboardWidget } from '#shared/contact-center/dashboard';

export const baseWidgetSelector = 'app-base-widget';

/** What the grid layout is given for one widget. It leaves out a `w` or `h` of 1 when it gives the item back. */
export interface GridWidgetItem {
  id?: string;
  x?: number;
  y?: number;
  w?: number;
  h?: number;
  selector?: string;
  input?: { widget: DashboardWidget };
}

export function toGridItem(widget: DashboardWidget): GridWidgetItem {
  const { x = 0, y = 0, w = 1, h = 1 } = widget.gridPos ?? {};
  return { id: widget.id, x, y, w, h, selector: baseWidgetSelector, input: { widget } };
}

export function placeWidget(widget: DashboardWidget, { x, y, w = 1, h = 1 }: GridWidgetItem): DashboardWidget {
  return { ...widget, gridPos: { x, y, w, h } };
}
