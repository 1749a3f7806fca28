/*
 * Holds the texts of the failure card in the outbound call panel, one table per language. The
 * English table gives `StringTable` its shape, and `en-GB` shares the same object, so a change of
 * the English wording reaches both.
 */
import type { StringTable } from '../../model';

const en = { somethingWentWrong: 'Something went wrong setting up an outbound call', tryAgain: 'Try again' };

export const outboundCallErrorStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: {
    somethingWentWrong: 'Er ging iets mis bij het opzetten van een uitgaande oproep',
    tryAgain: 'Opnieuw proberen',
  },
  de: {
    somethingWentWrong: 'Beim Aufbau des ausgehenden Anrufs ist etwas schiefgegangen',
    tryAgain: 'Erneut versuchen',
  },
  it: { somethingWentWrong: 'Si è verificato un problema nell’avvio della chiamata in uscita', tryAgain: 'Riprova' },
  fr: {
    somethingWentWrong: 'Un problème est survenu lors de l’établissement de l’appel sortant',
    tryAgain: 'Réessayer',
  },
  ja: { somethingWentWrong: '発信の準備中に問題が発生しました', tryAgain: '再試行' },
  es: { somethingWentWrong: 'Se ha producido un error al establecer la llamada saliente', tryAgain: 'Reintentar' },
};
