import de from './strell/de-DE.json';
import enGB from './strell/en-GB.json';
import en from './strell/en-US.json';
import es from './strell/es-ES.json';
import frCA from './strell/fr-CA.json';
import it from './strell/it-IT.json';
import ja from './strell/ja-JP.json';
import nl from './strell/nl-NL.json';

type StrellTranslation = typeof en;

/** The dotted paths of the texts in nested groups. */
type Paths<Group> = {
  [Name in keyof Group & string]: Group[Name] extends string ? Name : `${Name}.${Paths<Group[Name]>}`;
}[keyof Group & string];

export type StrellTextKey = Paths<StrellTranslation['STRELL']>;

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

/** One of the kit's delivered texts for a language tag; English for any other. */
export function strellText(language: string, key: StrellTextKey): string {
  let found: unknown = (byLanguage.get(language) ?? en).STRELL;
  for (const name of key.split('.')) found = (found as Record<string, unknown>)[name];
  return found as string;
}
