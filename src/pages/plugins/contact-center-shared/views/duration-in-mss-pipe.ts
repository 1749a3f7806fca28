/*
 * Formats the time between two points in milliseconds, either as digits for the eye or in words of
 * the active language for a screen reader. Both forms start from the same whole seconds.
 */
import { Injectable, inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import { formatDuration } from '#shared/values/format-duration';

function inWords(seconds: number, language: string): string {
  // 3725 seconds give 1 hour, 62 % 60 = 2 minutes and 5 seconds.
  const parts = { hour: Math.floor(seconds / 3600), minute: Math.floor(seconds / 60) % 60, second: seconds % 60 };
  // Leaves out the parts that are zero, so 7200 seconds are just "2 hours"; only a duration of
  // zero keeps its "0 seconds".
  return Object.entries(parts)
    .filter(([unit, count]) => count > 0 || (unit === 'second' && seconds === 0))
    .map(([unit, count]) => count.toLocaleString(language, { style: 'unit', unit, unitDisplay: 'long' }))
    .join(' ');
}

/** The time between two points: "2:05", or for a screen reader "2 minutes 5 seconds". */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'durationInMss' })
export class DurationInMssPipe implements PipeTransform {
  private readonly transloco = inject(TranslocoService);

  transform(startTime: number, finishTime: number, isSpoken = false): string {
    // Part seconds are cut off, and a finish before the start counts as 0.
    const seconds = Math.max(0, Math.floor((finishTime - startTime) / 1000));
    return isSpoken ? inWords(seconds, this.transloco.getActiveLang()) : formatDuration(seconds);
  }
}
