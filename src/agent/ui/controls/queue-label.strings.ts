/*
 * Holds the accessible name of the queue icon by locale, with British English reusing the `en`
 * object.
 */
import type { StringTable } from '../../model';

const en = { queue: 'Queue' };

export const queueLabelStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { queue: 'Wachtrij' },
  de: { queue: 'Warteschlange' },
  it: { queue: 'Coda' },
  fr: { queue: 'File d’attente' },
  ja: { queue: 'キュー' },
  es: { queue: 'Cola' },
};
