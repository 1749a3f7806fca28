import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

type Direction = 'next' | 'previous';

abstract class ArrowNavigationBase {
  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Read at each key press, so that it is never behind the document. */
  protected abstract get focusableElements(): HTMLElement[];

  /** Wraps around. From outside the list, "next" leads to its first element and "previous" to its last. */
  protected navigateToElement(event: Event, direction: Direction): void {
    event.preventDefault();
    const elements = this.focusableElements;
    const position = elements.findIndex((element) => element.contains(document.activeElement));
    const target = direction === 'next' ? (position + 1) % elements.length : Math.max(position, 0) - 1;
    elements.at(target)?.focus();
  }
}

/** Up and Down move between the children of its element. */
@Directive({
  selector: '[strellArrowUpDownNavigation]',
  host: {
    '(keydown.arrowUp)': 'navigateToElement($event, "previous")',
    '(keydown.arrowDown)': 'navigateToElement($event, "next")',
  },
})
export class StrellArrowUpDownNavigation extends ArrowNavigationBase {
  constructor() {
    super();
    afterNextRender(() => {
      const rows = this.focusableElements;
      if (!rows.some((row) => row.getAttribute('tabindex') === '0')) rows[0]?.setAttribute('tabindex', '0');
    });
  }

  protected get focusableElements(): HTMLElement[] {
    return [...this.host.querySelectorAll<HTMLElement>(':scope > :not(.disabled)')];
  }
}

const controls = 'button, [href], input, select, textarea';

/** Left and Right move between the controls of a row, which leave the Tab order for it. */
@Directive({
  selector: '[strellArrowNavigationTableCol]',
  host: {
    '(keydown.arrowLeft)': 'navigateToElement($event, "previous")',
    '(keydown.arrowRight)': 'navigateToElement($event, "next")',
  },
})
export class StrellArrowNavigationTableCol extends ArrowNavigationBase {
  constructor() {
    super();
    afterNextRender(() => {
      for (const control of this.host.querySelectorAll(controls)) control.setAttribute('tabindex', '-1');
      if (this.host.getAttribute('role') === 'rowheader') this.chooseTabStop();
    });
  }

  protected get focusableElements(): HTMLElement[] {
    return [...this.host.querySelectorAll<HTMLElement>(controls)].filter((control) => this.isVisible(control));
  }

  private chooseTabStop(): void {
    const [first, second] = this.focusableElements;
    if (!first) return;
    this.host.setAttribute('tabindex', '-1');
    (second ? this.host : first).setAttribute('tabindex', '0');
  }

  private isVisible(element: HTMLElement, withAncestors = element instanceof HTMLButtonElement): boolean {
    const { display, visibility } = getComputedStyle(element);
    if (display === 'none' || visibility === 'hidden') return false;
    const parent = element.parentElement;
    return !withAncestors || !parent || parent === this.host || this.isVisible(parent, true);
  }
}
