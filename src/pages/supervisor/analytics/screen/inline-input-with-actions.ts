/*
 * Switches a name between display, editing and saving. `startEditing` copies the value into a
 * draft, `save` checks the draft and emits it, and the parent ends the saving state. Errors are
 * derived from the draft and reported outwards through `errorStateChange`.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  effect,
  Injector,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { StrellIcon } from '#pages/kit/icon';
import { StrellSpinner } from '#pages/kit/spinner';
import { STRELL_TEXT } from '#pages/kit/texts';
import { nameErrorOf } from './dashboard-name';

/** A name that is edited where it stands. After `valueChange` it waits for `finishSuccess` or `cancelEditing`. */
@Component({
  selector: 'app-inline-input-with-actions',
  imports: [StrellIcon, StrellSpinner],
  templateUrl: './inline-input-with-actions.html',
  styleUrl: './inline-input-with-actions.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InlineInputWithActionsComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly value = input.required<string>();
  /** For assistive technology. */
  readonly labelText = input.required<string>();
  readonly valueChange = output<string>();
  readonly errorStateChange = output<boolean>();

  protected readonly kitText = inject(STRELL_TEXT);
  protected readonly mode = signal<'display' | 'editing' | 'saving'>('display');
  protected readonly text = signal('');
  protected readonly isTouched = signal(false);
  protected readonly error = computed(() => nameErrorOf(this.text()));
  /**
   * A stored name that breaks the rules isn't marked as soon as editing starts, but after a change
   * or an attempt to save.
   */
  protected readonly isChanged = computed(() => this.isTouched() || this.text() !== this.value());
  protected readonly showError = computed(() => this.mode() !== 'display' && this.isChanged() && !!this.error());

  constructor() {
    // Also emits once at the start, with false.
    effect(() => this.errorStateChange.emit(this.showError()));
  }

  startEditing(): void {
    this.text.set(this.value());
    // Otherwise an earlier attempt to save would show errors at once.
    this.isTouched.set(false);
    this.enter('editing');
  }

  cancelEditing(): void {
    this.enter('display');
  }

  finishSuccess(): void {
    this.enter('display');
  }

  protected save(event: Event): void {
    // Keeps the browser from submitting a form and loading the page anew.
    event.preventDefault();
    this.isTouched.set(true);
    if (this.error()) return;
    // Must come before the emit: a parent that answers at once sets `display`, which this line
    // would otherwise overwrite.
    this.mode.set('saving');
    this.valueChange.emit(this.text());
  }

  /** The control that had the focus goes away. */
  private enter(mode: 'display' | 'editing'): void {
    this.mode.set(mode);
    // The answer to a save can arrive after the component has left the page.
    if (!this.host.isConnected) return;
    // The control for the new mode exists only after rendering. The injector is passed because
    // this runs outside an injection context.
    afterNextRender(() => this.host.querySelector<HTMLElement>('input, button')?.focus(), { injector: this.injector });
  }
}
