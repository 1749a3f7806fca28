/*
 * The title and the advice that `OfflineScreen` shows, by language. British English shares the
 * `en` object, so an edit there changes both.
 */
import type { StringTable } from '../../model';

const en = { title: 'You are offline', subTitle: 'Please check your internet connection and try again' };

export const offlineScreenStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: { title: 'U bent offline', subTitle: 'Controleer uw internetverbinding en probeer het opnieuw' },
  de: { title: 'Sie sind offline', subTitle: 'Prüfen Sie Ihre Internetverbindung und versuchen Sie es erneut' },
  it: { title: 'Sei offline', subTitle: 'Controlla la connessione a Internet e riprova' },
  fr: { title: 'Vous êtes hors ligne', subTitle: 'Vérifiez votre connexion Internet et réessayez' },
  ja: { title: 'オフラインです', subTitle: 'インターネット接続を確認して、もう一度お試しください' },
  es: { title: 'No tiene conexión', subTitle: 'Compruebe su conexión a Internet y vuelva a intentarlo' },
};
