import { Directive, ElementRef, effect, inject, input, output } from '@angular/core';

// Not quite all of it: on a scaled screen, edges fall between pixels.
const threshold = 0.995;

/** Reports whether all of its element lies inside a viewport, at first and at each change. */
@Directive({ selector: '[appFullyVisibleIn]' })
export class FullyVisibleDirective {
  readonly appFullyVisibleIn = input.required<Element>();
  readonly fullyVisibleChange = output<boolean>();

  constructor() {
    const element = inject<ElementRef<Element>>(ElementRef).nativeElement;
    effect((onCleanup) => {
      const observer = new IntersectionObserver(
        (changes) => {
          for (const { intersectionRatio } of changes) this.fullyVisibleChange.emit(intersectionRatio >= threshold);
        },
        { root: this.appFullyVisibleIn(), threshold },
      );
      observer.observe(element);
      onCleanup(() => observer.disconnect());
    });
  }
}
