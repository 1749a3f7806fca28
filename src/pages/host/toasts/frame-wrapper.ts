import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { ToastsComponent } from './toasts';

/** A routed page with the toast area over it. The page fills the wrapper. */
@Component({
  selector: 'app-frame-wrapper',
  imports: [RouterOutlet, ToastsComponent],
  template: '<app-toasts /><router-outlet (activate)="activate.emit()" />',
  styles: `
    :host { position: relative; display: grid; grid-template: minmax(0, 1fr) / minmax(0, 1fr); }
    router-outlet { display: none; }
  `,
  host: { 'data-fits-window': '' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FrameWrapperComponent {
  readonly activate = output();
}
