/*
 * Holds the text shown in place of a failed transfer view, by language; British English shares the
 * English object, so one edit changes both.
 */
import type { StringTable } from '../../model';

const en = { transferFailed: 'Transfer failed' };

export const transferErrorStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { transferFailed: 'Doorverbinden is mislukt' },
  de: { transferFailed: 'Die Weiterleitung ist fehlgeschlagen' },
  it: { transferFailed: 'Trasferimento non riuscito' },
  fr: { transferFailed: 'Le transfert a échoué' },
  ja: { transferFailed: '転送に失敗しました' },
  es: { transferFailed: 'La transferencia ha fallado' },
};
