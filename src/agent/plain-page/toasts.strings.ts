/*
 * Holds the label of the toast's close button by language; British English shares the English
 * table.
 */
import type { StringTable } from '../model';

const en = { close: 'Close' };

export const toastStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { close: 'Sluiten' },
  de: { close: 'Schließen' },
  it: { close: 'Chiudi' },
  fr: { close: 'Fermer' },
  ja: { close: '閉じる' },
  es: { close: 'Cerrar' },
};
