/*
 * Holds the notices of the e-mail composer, about sending, failures and file size, in each
 * language it supports. The English texts set the shape: StringTable<typeof en> makes a key that
 * is missing from another language a type error. createLocalizedStrings() picks the language from
 * this table, so a new text has to be added to every entry at once.
 */
import type { StringTable } from './languages';

/**
 * The size limit is written out in the text. It goes with maxAttachmentBytes in files.ts, so a
 * change there means editing this message in every language.
 */
const en = {
  fileMustBeSmaller: 'Each file must be smaller than 25 MB.',
  sentEmailFailed: 'Email not sent. Try again later.',
  defaultError: 'Something went wrong. Try again later.',
  sentNotification: 'Email sent',
  sentBeforeChanges: 'The email had already been sent, without your later changes. They are in this new draft.',
};

/**
 * Kept apart because two entries below use it: 'fr' and 'fr-CA' show the same texts, and an edit
 * here changes both.
 */
const fr = {
  fileMustBeSmaller: 'Chaque fichier doit être inférieur à 25 Mo.',
  sentEmailFailed: 'Le courriel n’a pas été envoyé. Réessayez plus tard.',
  defaultError: "Une erreur s'est produite. Réessayez plus tard.",
  sentNotification: 'Courriel envoyé',
  sentBeforeChanges:
    'Le courriel était déjà envoyé, sans vos dernières modifications. Elles figurent dans ce nouveau brouillon.',
};

/**
 * English has to stay the first key, as it stands in for languages that the table lacks. 'en-AU'
 * has no entry of its own and ends up with the English texts. 'fr-CA' and 'en-GB' point to shared
 * objects; to let one differ, give it a copy, such as a spread with the changed keys.
 */
export const EmailComposerMessages: StringTable<typeof en> = {
  en,
  nl: {
    fileMustBeSmaller: 'Ieder bestand moet kleiner zijn dan 25 MB.',
    sentEmailFailed: 'De e-mail is niet verzonden. Probeer het later nog eens.',
    defaultError: 'Er iets misgegaan. Probeer het later opnieuw.',
    sentNotification: 'E-mail verzonden',
    sentBeforeChanges: 'De e-mail was al verzonden, zonder uw latere wijzigingen. Die staan in dit nieuwe concept.',
  },
  de: {
    fileMustBeSmaller: 'Jede Datei muss kleiner als 25 MB sein.',
    sentEmailFailed: 'Die E-Mail wurde nicht gesendet. Versuchen Sie es später erneut.',
    defaultError: 'Etwas hat nicht funktioniert. Versuchen Sie es später erneut.',
    sentNotification: 'E-Mail gesendet',
    sentBeforeChanges:
      'Die E-Mail war schon gesendet, ohne Ihre späteren Änderungen. Sie stehen in diesem neuen Entwurf.',
  },
  ja: {
    fileMustBeSmaller: '各ファイルは25MB未満である必要があります。',
    sentEmailFailed: 'メールは送信されませんでした。後でもう一度お試しください。',
    defaultError: '何らかのエラーが発生しました。後ほど再度お試しください。',
    sentNotification: 'メールが送信されました',
    sentBeforeChanges:
      'メールはすでに送信されていましたが、その後の変更は含まれていません。変更はこの新しい下書きにあります。',
  },
  it: {
    fileMustBeSmaller: 'Ogni file deve essere più piccolo di 25 MB.',
    sentEmailFailed: 'Email non inviata. Riprovare più tardi.',
    defaultError: 'Qualcosa è andato storto. Riprova più tardi.',
    sentNotification: 'Email inviata',
    sentBeforeChanges:
      'L’email era già stata inviata, senza le modifiche successive. Si trovano in questa nuova bozza.',
  },
  fr,
  'fr-CA': fr,
  'en-GB': en,
  es: {
    fileMustBeSmaller: 'Cada archivo debe tener un tamaño inferior a 25 MB.',
    sentEmailFailed: 'Correo electrónico no enviado. Vuelva a intentarlo más tarde.',
    defaultError: 'Algo ha salido mal. Vuelva a intentarlo más tarde.',
    sentNotification: 'Correo electrónico enviado',
    sentBeforeChanges:
      'El correo electrónico ya se había enviado, sin los cambios posteriores. Están en este nuevo borrador.',
  },
};
