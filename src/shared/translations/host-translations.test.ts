/*
 * Compares the outline of each listed host translation with that of US English, so a missing text,
 * an extra one or a changed placeholder fails the test.
 */
import { expect, it } from 'vitest';
import de from './host/de-DE.json';
import enGB from './host/en-GB.json';
import en from './host/en-US.json';
import es from './host/es-ES.json';
import fr from './host/fr-CA.json';
import italian from './host/it-IT.json';
import ja from './host/ja-JP.json';
import nl from './host/nl-NL.json';

/** Each key that has a text, with the placeholders of that text. */
function outline(texts: object | string, key = ''): string[] {
  // An empty text counts as missing. Sorting lets a translation reorder its placeholders: "{{b}}
  // {{a}}" under `x` gives ".x {{a}} {{b}}".
  if (typeof texts === 'string') return texts ? [[key, ...(texts.match(/{{.*?}}/g) ?? []).sort()].join(' ')] : [];
  return Object.entries(texts).flatMap(([name, member]) => outline(member, `${key}.${name}`));
}

it.each(Object.entries({ de, enGB, es, fr, italian, ja, nl }))(
  '%s has every text, with its placeholders',
  (_name, texts) => {
    expect(outline(texts).sort()).toEqual(outline(en).sort());
  },
);
