/*
 * The words that `FilterCount` puts around its numbers, by language; British English shares the
 * `en` object.
 */
import type { StringTable } from '../../model';

const en = { all: 'All', of: 'of' };

export const filterCountStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { all: 'Alle', of: 'van' },
  de: { all: 'Alle', of: 'von' },
  it: { all: 'Tutti', of: 'di' },
  fr: { all: 'Tous', of: 'sur' },
  ja: { all: 'すべて', of: '/' },
  es: { all: 'Todos', of: 'de' },
  ru: { all: 'Все', of: 'из' },
};
