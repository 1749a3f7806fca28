import { Injectable, inject } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { createAudioElement, stopAudioElement } from './sounds';

/** Sends a sound to another output device. The element plays at the stream's first value. */
export interface OutputChanger {
  changeAudioElement(element: HTMLAudioElement): Observable<unknown>;
}

interface ThrottledSound {
  element: HTMLAudioElement;
  holders: number;
  cancelPendingStop?: () => void;
}

@Injectable({ providedIn: 'root' })
export class SoundService {
  private readonly logger = inject(LoggerService);
  private readonly instantSounds = new Map<string, HTMLAudioElement>();
  private readonly throttledSounds = new Map<string, ThrottledSound>();
  private readonly outputs = new Map<string, { changer: OutputChanger; wait?: Subscription }>();

  /** Overlapping plays don't cut each other. */
  play(name: string): void {
    const cached = this.instantSounds.get(name);
    const element = cached ? (cached.cloneNode() as HTMLAudioElement) : createAudioElement(name);
    if (!cached) this.instantSounds.set(name, element);
    else if (cached.sinkId) element.setSinkId(cached.sinkId).catch((error) => this.report(name, error));
    this.start(name, element);
  }

  /** One element for all who ask for the sound; it plays until the last of them has called `stop`. */
  playThrottled(name: string, loop = true): void {
    const sound = this.throttledSounds.get(name) ?? { element: createAudioElement(name), holders: 0 };
    this.throttledSounds.set(name, sound);
    sound.cancelPendingStop?.();
    sound.element.loop = loop;
    sound.holders++;
    this.start(name, sound.element);
  }

  stop(name: string): void {
    const sound = this.throttledSounds.get(name);
    if (!sound || sound.holders === 0) return;
    if (--sound.holders > 0) return;

    const { element } = sound;
    if (!element.paused) {
      stopAudioElement(element);
    } else if (this.outputs.has(name)) {
      // It still waits for its output device, and would then ring with nobody left to stop it.
      const stop = () => stopAudioElement(element);
      element.addEventListener('play', stop, { once: true });
      sound.cancelPendingStop = () => element.removeEventListener('play', stop);
    }
  }

  setOutputChanger(name: string, changer?: OutputChanger): void {
    this.instantSounds.delete(name);
    if (changer) this.outputs.set(name, { changer, wait: this.outputs.get(name)?.wait });
  }

  private start(name: string, element: HTMLAudioElement): void {
    const play = () => element.play().catch((error) => this.report(name, error));
    const output = this.outputs.get(name);
    if (!output) return void play();

    let started = false;
    const playOnce = () => {
      if (!started) void play();
      started = true;
    };
    const forget = () => {
      if (this.outputs.get(name) === output) this.outputs.delete(name);
    };
    output.wait?.unsubscribe();
    output.wait = output.changer.changeAudioElement(element).subscribe({
      next: playOnce,
      complete: forget,
      error: (error) => {
        // A ring on the default device is better than none.
        this.report(name, error);
        forget();
        playOnce();
      },
    });
  }

  private report(name: string, error: unknown): void {
    const stoppedBeforeItBegan = error instanceof DOMException && error.name === 'AbortError';
    if (!stoppedBeforeItBegan) this.logger.warn('[SoundService] Failed to play sound', { name, error: String(error) });
  }
}
