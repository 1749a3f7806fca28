/*
 * Holds the wording of the sign-in pages and picks the language for a request. The keys of the
 * table do three jobs: they are the tags that a request is matched against, they make up the type
 * of a page language, and their order settles which region stands in for an unlisted one. The
 * wishes of a request are tried one by one, with American English as the last resort.
 */
import type { IncomingHttpHeaders } from 'node:http';

/**
 * Three regions share this object, and its type is the pattern for the translations: a key that is
 * missing from one of them, or added to only one, fails the type check.
 */
const english = {
  title: 'Sign in',
  lead: 'to continue to Orvane Kessa',
  login: 'Username',
  password: 'Password',
  submit: 'Sign in',
  rejected: 'The username or password is incorrect. Check both, and that Caps Lock is off, then try again.',
  hintTitle: 'Accounts of the local service:',
  hint: 'The password is the same as the username.',
  failureTitle: 'This sign-in can’t be completed',
  failure: 'It has expired or is no longer valid. Go back to the application and sign in again.',
  back: 'Back to Orvane Kessa',
};

/** Where a language has several regions, the first one serves the regions that aren't listed. */
export const texts = {
  'en-US': english,
  'en-GB': english,
  'en-AU': english,
  'de-DE': {
    title: 'Anmelden',
    lead: 'Weiter zu Orvane Kessa',
    login: 'Benutzername',
    password: 'Passwort',
    submit: 'Anmelden',
    rejected:
      'Benutzername oder Passwort ist falsch. Prüfen Sie beides sowie die Feststelltaste und versuchen Sie es erneut.',
    hintTitle: 'Konten des lokalen Dienstes:',
    hint: 'Das Passwort entspricht dem Benutzernamen.',
    failureTitle: 'Diese Anmeldung kann nicht abgeschlossen werden',
    failure:
      'Sie ist abgelaufen oder nicht mehr gültig. Kehren Sie zur Anwendung zurück und melden Sie sich erneut an.',
    back: 'Zurück zu Orvane Kessa',
  },
  'es-419': {
    title: 'Iniciar sesión',
    lead: 'para continuar a Orvane Kessa',
    login: 'Nombre de usuario',
    password: 'Contraseña',
    submit: 'Iniciar sesión',
    rejected:
      'El nombre de usuario o la contraseña son incorrectos. Revise ambos, verifique que Bloq Mayús esté desactivado e inténtelo de nuevo.',
    hintTitle: 'Cuentas del servicio local:',
    hint: 'La contraseña es igual al nombre de usuario.',
    failureTitle: 'No se puede completar este inicio de sesión',
    failure: 'Venció o ya no es válido. Vuelva a la aplicación e inicie sesión de nuevo.',
    back: 'Volver a Orvane Kessa',
  },
  'fr-CA': {
    title: 'Connexion',
    lead: 'pour accéder à Orvane Kessa',
    login: 'Nom d’utilisateur',
    password: 'Mot de passe',
    submit: 'Se connecter',
    rejected:
      'Le nom d’utilisateur ou le mot de passe est incorrect. Vérifiez-les, ainsi que le verrouillage des majuscules, puis réessayez.',
    hintTitle: 'Comptes du service local\u00a0:',
    hint: 'Le mot de passe est identique au nom d’utilisateur.',
    failureTitle: 'Impossible de terminer cette connexion',
    failure: 'Elle a expiré ou n’est plus valide. Retournez à l’application et connectez-vous de nouveau.',
    back: 'Retourner à Orvane Kessa',
  },
  'ja-JP': {
    title: 'サインイン',
    lead: 'Orvane Kessa に進みます',
    login: 'ユーザー名',
    password: 'パスワード',
    submit: 'サインイン',
    rejected: 'ユーザー名またはパスワードが正しくありません。入力内容と Caps Lock を確認して、もう一度お試しください。',
    hintTitle: 'ローカルサービスのアカウント：',
    hint: 'パスワードはユーザー名と同じです。',
    failureTitle: 'サインインを完了できません',
    failure: '有効期限が切れたか、無効になっています。アプリケーションに戻って、もう一度サインインしてください。',
    back: 'Orvane Kessa に戻る',
  },
  'nl-NL': {
    title: 'Aanmelden',
    lead: 'om door te gaan naar Orvane Kessa',
    login: 'Gebruikersnaam',
    password: 'Wachtwoord',
    submit: 'Aanmelden',
    rejected:
      'De gebruikersnaam of het wachtwoord is onjuist. Controleer beide, kijk of Caps Lock uit staat en probeer het opnieuw.',
    hintTitle: 'Accounts van de lokale service:',
    hint: 'Het wachtwoord is gelijk aan de gebruikersnaam.',
    failureTitle: 'Deze aanmelding kan niet worden voltooid',
    failure: 'De aanmelding is verlopen of niet meer geldig. Ga terug naar de toepassing en meld u opnieuw aan.',
    back: 'Terug naar Orvane Kessa',
  },
  'it-IT': {
    title: 'Accedi',
    lead: 'per continuare su Orvane Kessa',
    login: 'Nome utente',
    password: 'Password',
    submit: 'Accedi',
    rejected:
      'Il nome utente o la password non sono corretti. Controllali, verifica che Bloc Maiusc sia disattivato e riprova.',
    hintTitle: 'Account del servizio locale:',
    hint: 'La password è uguale al nome utente.',
    failureTitle: 'Impossibile completare l’accesso',
    failure: 'La richiesta è scaduta o non è più valida. Torna all’applicazione e accedi di nuovo.',
    back: 'Torna a Orvane Kessa',
  },
} satisfies Record<string, typeof english>;

/**
 * Derived from the table, so a new entry there extends the type and the matching without further
 * changes.
 */
export type PageLanguage = keyof typeof texts;
/**
 * These keys come back in the order in which the table lists them, and the choice of a region
 * depends on that order.
 */
const languages = Object.keys(texts) as PageLanguage[];

/** The first language of `ui_locales` that the pages speak; else the first of the browser's. */
export function chooseLanguage(uiLocales: unknown, headers: IncomingHttpHeaders): PageLanguage {
  // The parameter stands before the header in the joined text, so its wishes win. Splitting also
  // cuts off the quality values: "fr-FR,fr;q=0.9" yields "fr-fr", "fr" and "q=0.9", and the last
  // matches no tag, nor does the empty piece that a missing parameter leaves.
  for (const wish of `${uiLocales ?? ''} ${headers['accept-language'] ?? ''}`.toLowerCase().split(/[ ,;]+/)) {
    // An exact tag beats a shared language: "en-gb" finds en-GB, while "en-nz" has no entry and
    // gets en-US, the first English one. Both tests run before the next wish is looked at, so
    // "en-nz, de-de" gives en-US. The second test needs the language part of each key to be in
    // lower case.
    const language =
      languages.find((tag) => tag.toLowerCase() === wish) ??
      languages.find((tag) => tag.split('-')[0] === wish.split('-')[0]);
    if (language) return language;
  }
  // Reached when no wish fits, for example when both sources are absent or the header holds only
  // "*".
  return 'en-US';
}
