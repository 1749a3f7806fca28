/*
 * Keeps `cutText` in step with whether the projected text fits its line. Two observers share one
 * measurement, and its result drives both the tooltip and the tab stop.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { StrellTooltip } from '../../kit/tooltip';

/** One line of text. While it is cut, pointer and keyboard find all of it in a tooltip. */
@Component({
  selector: 'app-banner-text',
  imports: [StrellTooltip],
  template: `
    <div #line class="strell-truncate" [attr.tabindex]="cutText() ? 0 : null" [strellTooltip]="cutText()" strellTooltipSide="bottom">
      <ng-content />
    </div>
  `,
  styles: ':host { min-width: 0; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BannerText {
  private readonly line = viewChild.required<ElementRef<HTMLElement>>('line');
  protected readonly cutText = signal('');

  constructor() {
    // Injected here because the callback below runs outside the injection context.
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const line = this.line().nativeElement;
      const measure = () => {
        // Content 260 pixels wide in a line of 200 is cut and fills the tooltip; once it fits, the
        // element also leaves the tab order.
        const isCut = line.scrollWidth > line.clientWidth;
        this.cutText.set(isCut ? line.textContent.replace(/ +/g, ' ').trim() : '');
      };
      const sizes = new ResizeObserver(measure);
      // New text in a line of unchanged size triggers no resize, so it needs an observer of its
      // own.
      const texts = new MutationObserver(measure);
      sizes.observe(line);
      texts.observe(line, { subtree: true, childList: true, characterData: true });
      destroyRef.onDestroy(() => {
        sizes.disconnect();
        texts.disconnect();
      });
    });
  }
}
