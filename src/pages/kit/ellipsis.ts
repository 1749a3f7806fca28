import { Directive, ElementRef, inject, input } from '@angular/core';

/** Cuts a text that is too long, and then offers all of it as a hint. */
@Directive({
  selector: '[strellEllipsisHint]',
  host: { '[class.strell-truncate]': '!strellEllipsisHint()', '(pointerenter)': 'offerHint()' },
})
export class StrellEllipsisHint {
  /** Selects the inner element that cuts its text, where that is not the element itself. */
  readonly strellEllipsisHint = input('');

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected offerHint(): void {
    const selector = this.strellEllipsisHint();
    const text = selector ? this.host.querySelector(selector) : this.host;
    if (text && text.scrollWidth > text.clientWidth) this.host.title = text.textContent?.trim() ?? '';
    else this.host.removeAttribute('title');
  }
}
