import { ChangeDetectionStrategy, Component, ElementRef, inject, input, output } from '@angular/core';

/** Scrolls both ways, with bars that show while the pointer or the keyboard is in it. */
@Component({
  selector: 'cca-scroll-container',
  template: '<ng-content />',
  styles: `
    :host { display: block; flex: 1; min-height: 0; overflow: auto; outline: none; }
    :host(:not(:hover, :focus-within))::-webkit-scrollbar-thumb { background-color: transparent; }
  `,
  host: { class: 'scrollbar-track', tabindex: '-1', '(scroll)': 'update()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScrollContainerComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** How near the end counts as the end, in percent of the content's height. */
  readonly bottomOffsetAccuracy = input(0);
  /** Whether the end is in view. */
  readonly scrolledToBottom = output<boolean>();

  update(): void {
    const { scrollHeight, scrollTop, clientHeight } = this.host;
    const tolerance = 1 + (scrollHeight * this.bottomOffsetAccuracy()) / 100;
    this.scrolledToBottom.emit(scrollHeight - scrollTop - clientHeight <= tolerance);
  }
}
