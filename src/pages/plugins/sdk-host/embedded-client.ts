import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { delay, fromEvent, map, merge, share, takeUntil, timer } from 'rxjs';
import { StrellIcon } from '#pages/kit/icon';
import { StrellSpinner } from '#pages/kit/spinner';
import { ClientFrames } from './client-frames';

const patienceMs = 15_000;
const patienceAfterLoadMs = 3000;

/** A client of the service in a registered frame. It fills this element, which needs a height. */
@Component({
  selector: 'app-embedded-client',
  imports: [StrellIcon, StrellSpinner, TranslocoPipe],
  templateUrl: './embedded-client.html',
  styleUrl: './embedded-client.css',
  host: { tabindex: '-1' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmbeddedClient {
  private readonly frames = inject(ClientFrames);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  readonly address = input.required<string>();
  readonly label = input.required<string>();

  protected readonly state = signal<'loading' | 'ready' | 'failed'>('loading');
  /** Each attempt gets a frame of its own: a second load of one frame would add to the window's history. */
  protected readonly attempt = signal(0);

  constructor() {
    effect((onCleanup) => {
      const element = this.frame()?.nativeElement;
      if (!element) return;
      const ready$ = this.frames.register(element, new URL(this.address()).origin).pipe(share());
      // A frame doesn't tell why it shows no client: an error page loads like any other.
      const loaded$ = fromEvent(element, 'load').pipe(delay(patienceAfterLoadMs));
      const silent$ = merge(timer(patienceMs), loaded$).pipe(takeUntil(ready$));
      element.src = this.address();
      const subscription = merge(
        ready$.pipe(map(() => 'ready' as const)),
        silent$.pipe(map(() => 'failed' as const)),
      ).subscribe((state) => this.state.set(state));
      onCleanup(() => subscription.unsubscribe());
    });
  }

  protected retry(): void {
    // The button goes away.
    this.host.focus();
    this.state.set('loading');
    this.attempt.update((attempt) => attempt + 1);
  }
}
