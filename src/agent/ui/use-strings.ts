import { useMemo } from 'react';
import { createLocalizedStrings, getStoredLanguage, type Strings, type StringTable } from '../model';
import { selectLanguage, useAppSelector } from '../state';

/** The table in the given language, else in the stored one. */
export function useStringTable<Texts extends object>(table: StringTable<Texts>, language?: string): Strings<Texts> {
  const wanted = language || getStoredLanguage();
  return useMemo(() => createLocalizedStrings(table, wanted), [table, wanted]);
}

/** The table in the language of the store; the component renders again when that changes. */
export function useLocalizedStrings<Texts extends object>(table: StringTable<Texts>) {
  const language = useAppSelector(selectLanguage);
  return { strings: useStringTable(table, language), language };
}
