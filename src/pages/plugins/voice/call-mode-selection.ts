/*
 * Holds the picked call mode in a signal until `confirm` hands it to `VoicePluginApi`, and puts
 * the focus on the first input once the page has rendered.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, ElementRef, inject, signal } from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellIcon } from '../../kit/icon';
import { StrellLogo } from '../../kit/logo';
import { CallsPanel } from './calls-panel';
import { type CallMode, VoicePluginApi } from './voice-plugin-api';

const choices = [
  { mode: 'webRtc', icon: 'headset', key: 'PLUGINS.VOICE.CALL_MODE_COMPUTER' },
  { mode: 'clickToCall', icon: 'phone', key: 'PLUGINS.VOICE.CALL_MODE_PHONE' },
] as const;

/** Asks a new user, after the welcome tour, how they make calls. */
@Component({
  selector: 'app-call-mode-selection',
  imports: [CallsPanel, StrellIcon, StrellLogo, TranslocoPipe],
  templateUrl: './call-mode-selection.html',
  styleUrl: './call-mode-selection.css',
  host: { 'data-fits-window': '' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallModeSelection {
  private readonly voice = inject(VoicePluginApi);

  protected readonly choices = choices;
  /**
   * Preselected, so confirming without a choice gives `webRtc`.
   */
  protected readonly chosen = signal<CallMode>('webRtc');

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    // The inputs don't exist yet while the constructor runs. If there is none after rendering,
    // nothing is focused.
    afterNextRender(() => nativeElement.querySelector('input')?.focus());
  }

  protected confirm(submission: Event): void {
    // Otherwise the browser would submit the form itself and load a page.
    submission.preventDefault();
    this.voice.chooseCallMode(this.chosen());
  }
}
