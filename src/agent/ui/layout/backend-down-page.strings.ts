/*
 * The message and the reload label of `BackendDownPage`, by language. `typeof en` gives the table
 * its two keys, so a new text starts in `en`, and British English picks it up by sharing that
 * object.
 */
import type { StringTable } from '../../model';

const en = { errorText: 'Unfortunately something went wrong', linkText: 'Reload page' };

export const errorPageStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { errorText: 'Er is helaas iets misgegaan', linkText: 'Pagina opnieuw laden' },
  de: { errorText: 'Leider ist etwas schiefgelaufen', linkText: 'Seite neu laden' },
  it: { errorText: 'Purtroppo qualcosa è andato storto', linkText: 'Ricarica la pagina' },
  fr: { errorText: 'Une erreur s’est malheureusement produite', linkText: 'Recharger la page' },
  ja: { errorText: '申し訳ありません。問題が発生しました', linkText: 'ページを再読み込み' },
  es: { errorText: 'Lamentablemente, algo ha salido mal', linkText: 'Volver a cargar la página' },
  ru: { errorText: 'К сожалению, что-то пошло не так', linkText: 'Перезагрузить страницу' },
};
