/*
 * Holds the texts of the table and its pager by language, for both to look up through the same
 * hook. The English object also gives the table its type, so its keys are the ones the other
 * languages are written against.
 */
import type { StringTable } from '../../model';

/**
 * The colon after the first text and the angle brackets around the next and previous labels are
 * added by the pager.
 */
const en = {
  rowsPerPage: 'Rows per page',
  next: 'Next',
  previous: 'Prev.',
  of: 'of',
  pageIsLoading: 'Page is loading',
  pageLoaded: 'Page loaded',
};

/**
 * British English shares the English object itself, and the two loading announcements are the
 * English ones in each language.
 */
export const dataTableStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: {
    rowsPerPage: 'Rijen per pagina',
    next: 'Volgende',
    previous: 'Vorige',
    of: 'van',
    pageIsLoading: en.pageIsLoading,
    pageLoaded: en.pageLoaded,
  },
  de: {
    rowsPerPage: 'Zeilen pro Seite',
    next: 'Weiter',
    previous: 'Zurück',
    of: 'von',
    pageIsLoading: en.pageIsLoading,
    pageLoaded: en.pageLoaded,
  },
  it: {
    rowsPerPage: 'Righe per pagina',
    next: 'Succ.',
    previous: 'Prec.',
    of: 'di',
    pageIsLoading: en.pageIsLoading,
    pageLoaded: en.pageLoaded,
  },
  fr: {
    rowsPerPage: 'Lignes par page',
    next: 'Suiv.',
    previous: 'Préc.',
    of: 'sur',
    pageIsLoading: en.pageIsLoading,
    pageLoaded: en.pageLoaded,
  },
  ja: {
    rowsPerPage: '1ページの行数',
    next: '次へ',
    previous: '前へ',
    of: '/',
    pageIsLoading: en.pageIsLoading,
    pageLoaded: en.pageLoaded,
  },
  es: {
    rowsPerPage: 'Filas por página',
    next: 'Sig.',
    previous: 'Ant.',
    of: 'de',
    pageIsLoading: en.pageIsLoading,
    pageLoaded: en.pageLoaded,
  },
  ru: {
    rowsPerPage: 'Строк на странице',
    next: 'Далее',
    previous: 'Назад',
    of: 'из',
    pageIsLoading: en.pageIsLoading,
    pageLoaded: en.pageLoaded,
  },
};
