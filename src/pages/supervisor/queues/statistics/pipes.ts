/*
 * Turns plain values into text for templates: a number into a percentage, a queue type into its
 * translated name.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';

/** "87%", or with exactly two decimals. */
@Pipe({ name: 'percentFormat' })
export class PercentFormatPipe implements PipeTransform {
  transform(value: number): string {
    // Rounds before the whole-number test, so 86.999 becomes 87 and prints "87%", while 87.5
    // prints "87.50%".
    const rounded = Math.round(value * 100) / 100;
    return `${Number.isInteger(rounded) ? rounded : rounded.toFixed(2)}%`;
  }
}

const knownTypes = ['Chat', 'Email', 'Voice'];

@Pipe({ name: 'queueType' })
export class QueueTypePipe implements PipeTransform {
  private readonly transloco = inject(TranslocoService);

  transform(type: string): string {
    // The match is case-sensitive: 'Chat' gives CHAT, but 'chat' gives UNKNOWN.
    const name = knownTypes.includes(type) ? type.toUpperCase() : 'UNKNOWN';
    return this.transloco.translate(`CONTACTCENTER_NEW.MONITORING.QUEUE_TYPES.${name}`);
  }
}
