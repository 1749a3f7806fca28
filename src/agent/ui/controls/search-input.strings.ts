/*
 * Holds, by locale, the text of the search field's placeholder and accessible name and the name of
 * its clear button; British English reuses the `en` object.
 */
import type { StringTable } from '../../model';

const en = { search: 'Search', buttonClear: 'Clear' };

export const searchInputStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { search: 'Zoeken', buttonClear: 'Wissen' },
  de: { search: 'Suchen', buttonClear: 'Löschen' },
  it: { search: 'Cerca', buttonClear: 'Cancella' },
  fr: { search: 'Rechercher', buttonClear: 'Effacer' },
  ja: { search: '検索', buttonClear: 'クリア' },
  es: { search: 'Buscar', buttonClear: 'Borrar' },
};
