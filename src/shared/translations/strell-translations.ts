import de from './strell/de-DE.json';
import enGB from './strell/en-GB.json';
import en from './strell/en-US.json';
import es from './strell/es-ES.json';
import frCA from './strell/fr-CA.json';
import it from './strell/it-IT.json';
import ja from './strell/ja-JP.json';
import nl from './strell/nl-NL.json';

export type StrellTextKey = 'CLOSE' | 'LOADING' | 'ONLINE' | 'AWAY' | 'BUSY' | 'DO_NOT_DISTURB' | 'OFFLINE';

export interface StrellTranslation {
  STRELL: Record<StrellTextKey, string>;
}

const byLanguage = new Map<string, StrellTranslation>([
  ['en-GB', enGB],
  ['en-AU', enGB],
  ['de-DE', de],
  ['es-ES', es],
  ['es-419', es],
  ['fr-CA', frCA],
  ['it-IT', it],
  ['ja-JP', ja],
  ['nl-NL', nl],
]);

/** The kit's delivered texts for a language tag; English for any other. */
export function strellTranslation(language: string): StrellTranslation {
  return byLanguage.get(language) ?? en;
}
