/*
 * Holds, by locale, the text of the row that clears a dropdown's choice.
 */
import type { StringTable } from '../../model';

const en = { none: 'None' };

export const dropdownStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { none: 'Geen' },
  de: { none: 'Keine' },
  it: { none: 'Nessuno' },
  fr: { none: 'Aucun' },
  ja: { none: 'なし' },
  es: { none: 'Ninguno' },
  ru: { none: 'Нет' },
};
