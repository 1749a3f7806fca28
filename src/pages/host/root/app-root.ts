/*
 * Lays out the host page: the title bar on top, the routed page below it, and a spinner until the
 * first route is active. The constructor also sets the document title and installs two root-wide
 * behaviours, one for composing keys and one for lost focus. Window state comes from
 * HostMainWindowService and drives the edge class.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject, signal } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { RouterOutlet } from '@angular/router';
import { StrellSpinner } from '../../kit/spinner';
import { ConfigurationGateway } from '../gateways/configuration-gateway';
import { HostMainWindowService } from './host-main-window-service';
import { keepLostFocus } from './lost-focus';
import { TitleBarComponent } from './title-bar';

const textFields = 'textarea, input[type="text"], input:not([type]), [contenteditable]:not([contenteditable="false"])';

/** The keys that pick and confirm an input method's candidates must not act as shortcuts or send a message. */
function hideComposingKey(event: KeyboardEvent): void {
  // Only the propagation stops. The default action goes on, so the input method still gets its
  // key.
  if (event.isComposing && event.target instanceof Element && event.target.matches(textFields)) event.stopPropagation();
}

@Component({
  selector: 'app-root',
  imports: [RouterOutlet, StrellSpinner, TitleBarComponent],
  template: `
    <app-title-bar />
    <div class="viewport">
      <div class="page"><router-outlet (activate)="isStarting.set(false)" /></div>
      @if (isStarting()) {
        <strell-spinner [size]="32" />
      }
    </div>
  `,
  styleUrl: './app-root.css',
  host: {
    '[class.m-edged]': 'window.hasWindowActions && !window.isMaximized()',
    '(dragstart)': 'refuseDrag($event)',
    '(dragover)': 'refuseDrag($event)',
    '(drop)': 'refuseDrag($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppRootComponent {
  protected readonly window = inject(HostMainWindowService);
  /**
   * The outlet's first activation sets this to false and nothing sets it back, so later
   * navigations show no spinner here.
   */
  protected readonly isStarting = signal(true);

  constructor() {
    inject(Title).setTitle(inject(ConfigurationGateway).productInformation.productName);
    const root = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    for (const type of ['keydown', 'keypress', 'keyup'] as const) {
      // Capturing lets the root act before listeners further down; in the bubbling phase they
      // would already have run. Passive is possible because the handler does not prevent the
      // default.
      root.addEventListener(type, hideComposingKey, { capture: true, passive: true });
    }
    keepLostFocus(root);
  }

  /** Or a dropped file would replace the page. */
  protected refuseDrag(event: DragEvent): void {
    event.preventDefault();
    // An event's dataTransfer may be null, hence the check.
    if (event.dataTransfer) event.dataTransfer.dropEffect = 'none';
  }
}
