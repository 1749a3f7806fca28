import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';

/** A vertically scrolling area whose slim bar shows only while the pointer or the keyboard is in it. */
@Component({
  selector: 'strell-scrollbar',
  template: '<ng-content />',
  styleUrl: './scrollbar.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StrellScrollbar {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Whether the content is taller than the area at this moment. */
  overflows(): boolean {
    return this.host.scrollHeight > this.host.clientHeight;
  }
}
