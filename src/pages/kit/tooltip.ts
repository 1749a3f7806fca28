/*
 * Shows a text beside an element by way of one signal, `open`. Pointer and focus events set it,
 * either at once or through a shared timer. An effect builds the tooltip while `open` is true and
 * the text is not empty, and its cleanup removes the element and the listeners when either changes
 * or the directive is destroyed.
 */
import { DestroyRef, Directive, ElementRef, effect, inject, input, signal } from '@angular/core';
import { placeBeside, type Side } from '#kit/place-beside';

const showDelay = 400;
// Long enough for the pointer to cross over to the tooltip.
const hideDelay = 120;

/**
 * Gives each tooltip its own id for `aria-describedby` to point to.
 */
let nextId = 0;

/** Shows a text beside its element on hover and on keyboard focus; nothing while the text is empty. */
@Directive({
  selector: '[strellTooltip]',
  host: {
    '(pointerenter)': 'showSoon()',
    '(pointerleave)': 'hideSoon()',
    '(pointerdown)': 'setOpen(false)',
    '(click)': 'setOpen(false)',
    '(focusin)': 'showForKeyboard($event)',
    '(focusout)': 'setOpen(false)',
  },
})
export class StrellTooltip {
  readonly strellTooltip = input.required<string | null | undefined>();
  readonly strellTooltipSide = input<Side>('top');

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly open = signal(false);
  /**
   * One timer for showing and hiding, so the latest event replaces what was pending.
   */
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
    // The cleanup runs before each new pass, so a changed text replaces the tooltip instead of
    // adding a second. The side is read during `show` and therefore triggers a new pass too.
    effect((onCleanup) => {
      const text = this.strellTooltip();
      if (this.open() && text) onCleanup(this.show(text));
    });
  }

  protected showSoon(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.open.set(true), showDelay);
  }

  protected hideSoon(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.open.set(false), hideDelay);
  }

  /**
   * Focus from a mouse press on a button usually does not match, so it does not reopen what
   * `pointerdown` has just closed.
   */
  protected showForKeyboard({ target }: FocusEvent): void {
    if (target instanceof Element && target.matches(':focus-visible')) this.setOpen(true);
  }

  protected setOpen(open: boolean): void {
    // Otherwise a pending show could reopen the tooltip after a click.
    clearTimeout(this.timer);
    this.open.set(open);
  }

  /** Returns what takes the tooltip away again. */
  private show(text: string): () => void {
    const tooltip = document.createElement('div');
    tooltip.id = `strell-tooltip-${nextId++}`;
    tooltip.className = 'strell-tooltip';
    tooltip.setAttribute('role', 'tooltip');
    // As text content, so markup in it appears literally.
    tooltip.textContent = text;
    // Cancels the hiding that began when the pointer left the host.
    tooltip.addEventListener('pointerenter', () => this.setOpen(true));
    tooltip.addEventListener('pointerleave', () => this.hideSoon());
    // Has to be in the document before `place` can measure it.
    document.body.append(tooltip);

    // Measures both elements anew at each call, since scrolling moves the host and resizing
    // changes the view.
    const place = () => {
      const view = { width: innerWidth, height: innerHeight };
      const anchor = this.host.getBoundingClientRect();
      const { x, y } = placeBeside(anchor, tooltip.getBoundingClientRect(), this.strellTooltipSide(), view);
      tooltip.style.translate = `${Math.round(x)}px ${Math.round(y)}px`;
    };
    const closeOnEscape = (event: KeyboardEvent) => {
      if (event.key !== 'Escape') return;
      // The key is spent: a dialog underneath stays open.
      event.stopPropagation();
      this.setOpen(false);
    };
    place();
    // Scroll events of inner elements do not bubble; capturing lets the window notice them.
    addEventListener('scroll', place, true);
    addEventListener('resize', place);
    // Capturing puts this ahead of listeners further down, which is what lets it withhold the key
    // from them.
    addEventListener('keydown', closeOnEscape, true);
    const undescribe = this.describe(tooltip);

    // The capture flags must match those used for adding, or the listeners would remain.
    return () => {
      removeEventListener('scroll', place, true);
      removeEventListener('resize', place);
      removeEventListener('keydown', closeOnEscape, true);
      undescribe();
      tooltip.remove();
    };
  }

  /** Leaves alone an element that has a description already, or whose name is this very text. */
  private describe({ id, textContent }: HTMLElement): () => void {
    const { host } = this;
    // A label equal to the tooltip would otherwise be announced twice. The empty function lets the
    // caller undo without asking whether anything was set.
    if (host.hasAttribute('aria-describedby') || host.getAttribute('aria-label') === textContent) return () => {};
    host.setAttribute('aria-describedby', id);
    return () => host.removeAttribute('aria-describedby');
  }
}
