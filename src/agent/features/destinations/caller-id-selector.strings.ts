/*
 * Holds the words of the caller ID selector in each language, with one English object shared by
 * both English entries and giving the table its type. Two of the English texts are more than
 * labels: the selector compares them with the names of the options to find out which ones to
 * translate.
 */
import type { StringTable } from '../../model';

/**
 * The selector matches option names against callersId and defaultId, ignoring case. If the wording
 * here no longer equals the names that the options carry, those options are shown untranslated in
 * every language. The other texts are for display only and can be reworded freely.
 */
const en = {
  callerId: 'Caller ID',
  callersId: "Caller's ID",
  defaultId: 'My Default ID',
  noNumberSetUp: 'No number set up',
  noCallerIdWarning: 'Your caller ID is not set up. In case of call issues, contact your system administrator',
  warningLabel: 'Warning',
};

/**
 * A translated callersId or defaultId replaces the option's name on screen, but matching still
 * goes by the English entry, so these translations can change without affecting it.
 */
export const callerIdStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: {
    callerId: 'Beller-ID',
    callersId: 'Nummer van de beller',
    defaultId: 'Mijn standaard-ID',
    noNumberSetUp: 'Geen nummer ingesteld',
    noCallerIdWarning:
      'Uw beller-ID is niet ingesteld. Neem bij problemen met oproepen contact op met uw systeembeheerder',
    warningLabel: 'Waarschuwing',
  },
  de: {
    callerId: 'Anrufer-ID',
    callersId: 'Nummer des Anrufers',
    defaultId: 'Meine Standard-ID',
    noNumberSetUp: 'Keine Nummer eingerichtet',
    noCallerIdWarning:
      'Ihre Anrufer-ID ist nicht eingerichtet. Wenden Sie sich bei Problemen mit Anrufen an Ihren Systemadministrator',
    warningLabel: 'Warnung',
  },
  it: {
    callerId: 'ID chiamante',
    callersId: 'Numero del chiamante',
    defaultId: 'Il mio ID predefinito',
    noNumberSetUp: 'Nessun numero configurato',
    noCallerIdWarning:
      'Il tuo ID chiamante non è configurato. In caso di problemi con le chiamate, contatta l’amministratore di sistema',
    warningLabel: 'Avviso',
  },
  fr: {
    callerId: 'Identifiant d’appel',
    callersId: 'Numéro de l’appelant',
    defaultId: 'Mon identifiant par défaut',
    noNumberSetUp: 'Aucun numéro configuré',
    noCallerIdWarning:
      'Votre identifiant d’appel n’est pas configuré. En cas de problème d’appel, contactez votre administrateur système',
    warningLabel: 'Avertissement',
  },
  ja: {
    callerId: '発信者番号',
    callersId: 'お客様の番号',
    defaultId: '既定の番号',
    noNumberSetUp: '番号が設定されていません',
    noCallerIdWarning: '発信者番号が設定されていません。通話に問題がある場合は、システム管理者にお問い合わせください',
    warningLabel: '警告',
  },
  es: {
    callerId: 'Id. de llamada',
    callersId: 'Número de quien llama',
    defaultId: 'Mi id. predeterminado',
    noNumberSetUp: 'Ningún número configurado',
    noCallerIdWarning:
      'Su id. de llamada no está configurado. Si tiene problemas con las llamadas, póngase en contacto con el administrador del sistema',
    warningLabel: 'Advertencia',
  },
};
