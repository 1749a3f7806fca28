import {
  ApplicationRef,
  type ComponentRef,
  createComponent,
  EnvironmentInjector,
  Injectable,
  inject,
  type OnDestroy,
} from '@angular/core';
import type { GridStackNode } from 'gridstack';
import { BaseWidgetComponent } from '../frame/base-widget';
import type { GridWidgetItem } from './grid-widget-item';

/** Puts a widget frame into each item of one grid. */
@Injectable()
export class WidgetFrames implements OnDestroy {
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly application = inject(ApplicationRef);
  private readonly frames = new Map<string | undefined, ComponentRef<BaseWidgetComponent>>();

  /** New frames come first, so that a metric which one takes over from an old one keeps its value. */
  match(items: (GridStackNode & GridWidgetItem)[]): void {
    for (const { id, y, el, input } of items) {
      if (this.frames.has(id) || !input) continue;
      const frame = createComponent(BaseWidgetComponent, { environmentInjector: this.environmentInjector });
      frame.setInput('row', y);
      frame.setInput('widget', input.widget);
      el?.querySelector('.grid-stack-item-content')?.append(frame.location.nativeElement);
      this.application.attachView(frame.hostView);
      this.frames.set(id, frame);
    }
    for (const [id, frame] of this.frames) {
      if (items.some((item) => item.id === id)) continue;
      frame.destroy();
      this.frames.delete(id);
    }
  }

  ngOnDestroy(): void {
    this.match([]);
  }
}
