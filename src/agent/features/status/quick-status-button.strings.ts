/*
 * Holds the labels for the two directions of the quick status switch. The English object sets the
 * type of the table, and en-GB shares that object, so an edit to it changes both.
 */
import type { StringTable } from '../../model';

const en = { goAvailable: 'Go available', goOnBreak: 'Go on break' };

export const quickStatusStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { goAvailable: 'Beschikbaar worden', goOnBreak: 'Pauze nemen' },
  de: { goAvailable: 'Verfügbar werden', goOnBreak: 'Pause machen' },
  it: { goAvailable: 'Diventa disponibile', goOnBreak: 'Vai in pausa' },
  fr: { goAvailable: 'Se rendre disponible', goOnBreak: 'Prendre une pause' },
  ja: { goAvailable: '対応可能にする', goOnBreak: '休憩に入る' },
  es: { goAvailable: 'Pasar a disponible', goOnBreak: 'Tomar un descanso' },
};
