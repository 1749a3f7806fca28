import { afterEveryRender, Directive, ElementRef, inject } from '@angular/core';

/** Makes the links of a list one stop of the Tab key, however long it is. The arrows, Home and End move in it. */
@Directive({
  selector: '[strellListKeys]',
  host: { '(keydown)': 'move($event)', '(focusin)': 'placeTabStop()', '(focusout)': 'placeTabStop()' },
})
export class StrellListKeys {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    afterEveryRender({ write: () => this.placeTabStop() });
  }

  /** At the focused link, else at the one whose item is shown. */
  protected placeTabStop(): void {
    const links = this.links();
    const stop =
      links.find((link) => link === document.activeElement) ??
      links.find((link) => link.getAttribute('aria-current') === 'true') ??
      links[0];
    for (const link of links) {
      const tabIndex = link === stop ? 0 : -1;
      if (link.tabIndex !== tabIndex) link.tabIndex = tabIndex;
    }
  }

  protected move(event: KeyboardEvent): void {
    if (event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;
    const links = this.links();
    const position = links.indexOf(event.target as HTMLAnchorElement);
    const last = links.length - 1;
    const targets: Record<string, number> = {
      ArrowUp: Math.max(position - 1, 0),
      ArrowDown: Math.min(position + 1, last),
      Home: 0,
      End: last,
    };
    const target = targets[event.key];
    if (target === undefined) return;
    event.preventDefault();
    links[target]?.focus();
  }

  private links(): HTMLAnchorElement[] {
    return [...this.list.querySelectorAll('a')];
  }
}
