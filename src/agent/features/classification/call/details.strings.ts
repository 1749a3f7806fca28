/*
 * Holds the translated texts of the call details screen in two tables, one for the panel itself
 * and one for the summary of an earlier call. In both, the English object supplies the type that
 * the other languages are written against, and the components pick a language through
 * useLocalizedStrings. Some entries are more than plain text: they carry a placeholder, a line
 * break mark or a date pattern that previous-call-summary.tsx interprets.
 */
import type { StringTable } from '../../../model';

/**
 * The keys of this object define the table below, so a new text starts here and then needs an
 * entry in each language. noInfo stands in for extra information that is absent, blank or
 * unreadable.
 */
const callDetails = {
  callInformation: 'Call Information',
  noInfo: 'No additional info provided',
  transferInformation: 'Transfer Information',
};

/**
 * en and en-GB point to the same object, so a change to the English text reaches both.
 */
export const callDetailsStrings: StringTable<typeof callDetails> = {
  en: callDetails,
  'en-GB': callDetails,
  nl: {
    callInformation: 'Gespreksinformatie',
    noInfo: 'Geen aanvullende informatie',
    transferInformation: 'Doorverbindinformatie',
  },
  de: {
    callInformation: 'Anrufinformationen',
    noInfo: 'Keine weiteren Informationen',
    transferInformation: 'Informationen zur Weiterleitung',
  },
  it: {
    callInformation: 'Informazioni sulla chiamata',
    noInfo: 'Nessuna informazione aggiuntiva',
    transferInformation: 'Informazioni sul trasferimento',
  },
  fr: {
    callInformation: 'Informations sur l’appel',
    noInfo: 'Aucune information supplémentaire',
    transferInformation: 'Informations sur le transfert',
  },
  ja: { callInformation: '通話情報', noInfo: '追加情報はありません', transferInformation: '転送情報' },
  es: {
    callInformation: 'Información de la llamada',
    noInfo: 'No hay información adicional',
    transferInformation: 'Información de la transferencia',
  },
};

/**
 * The code depends on three details here. The {0} is filled with the number of days, so 14 gives
 * "from the last 14 days". Only the first <br> is replaced, by a newline, so each translation
 * should hold one at most, spelled exactly like this. dateTimeFormat is a Luxon pattern and not a
 * text: its letters are tokens and must not be translated.
 */
const previousCallSummary = {
  previousCallSummary: 'Previous call summary',
  agent: 'Agent',
  callDate: 'Call date',
  callDuration: 'Call duration',
  dateTimeFormat: 'MMM d, h:mm a',
  noPreviousSummaries: 'There are no previous summaries for this caller from the last {0} days',
  troubleReceivingSummaries:
    'We are having some trouble retrieving call summaries.<br>Support has been notified and the service will be restored soon.',
};

/**
 * en-GB copies the English texts and overrides only the date pattern: five past three in the
 * afternoon reads 3:05 PM in en and 15:05 in en-GB. The other languages use the 24-hour pattern
 * too. The month name still follows the language, because the date is given its locale before it
 * is formatted. A call made today does not use this pattern.
 */
export const previousCallSummaryStrings: StringTable<typeof previousCallSummary> = {
  en: previousCallSummary,
  'en-GB': { ...previousCallSummary, dateTimeFormat: 'MMM d, HH:mm' },
  nl: {
    previousCallSummary: 'Samenvatting van het vorige gesprek',
    agent: 'Agent',
    callDate: 'Datum van het gesprek',
    callDuration: 'Gespreksduur',
    dateTimeFormat: 'MMM d, HH:mm',
    noPreviousSummaries: 'Er zijn geen samenvattingen voor deze beller van de afgelopen {0} dagen',
    troubleReceivingSummaries:
      'Het ophalen van samenvattingen lukt momenteel niet.<br>Support is ingelicht en de dienst wordt snel hersteld.',
  },
  de: {
    previousCallSummary: 'Zusammenfassung des letzten Anrufs',
    agent: 'Agent',
    callDate: 'Datum des Anrufs',
    callDuration: 'Anrufdauer',
    dateTimeFormat: 'MMM d, HH:mm',
    noPreviousSummaries: 'Für diesen Anrufer gibt es keine Zusammenfassungen aus den letzten {0} Tagen',
    troubleReceivingSummaries:
      'Zusammenfassungen können gerade nicht abgerufen werden.<br>Der Support ist informiert, und der Dienst ist bald wieder verfügbar.',
  },
  it: {
    previousCallSummary: 'Riepilogo della chiamata precedente',
    agent: 'Agente',
    callDate: 'Data della chiamata',
    callDuration: 'Durata della chiamata',
    dateTimeFormat: 'MMM d, HH:mm',
    noPreviousSummaries: 'Non ci sono riepiloghi per questo chiamante negli ultimi {0} giorni',
    troubleReceivingSummaries:
      'Si sono verificati problemi nel recupero dei riepiloghi.<br>L’assistenza è stata avvisata e il servizio sarà presto ripristinato.',
  },
  fr: {
    previousCallSummary: 'Résumé de l’appel précédent',
    agent: 'Agent',
    callDate: 'Date de l’appel',
    callDuration: 'Durée de l’appel',
    dateTimeFormat: 'MMM d, HH:mm',
    noPreviousSummaries: 'Il n’y a aucun résumé pour cet appelant sur les {0} derniers jours',
    troubleReceivingSummaries:
      'Nous ne parvenons pas à récupérer les résumés d’appel.<br>L’assistance a été prévenue et le service sera bientôt rétabli.',
  },
  ja: {
    previousCallSummary: '前回の通話の要約',
    agent: 'エージェント',
    callDate: '通話日',
    callDuration: '通話時間',
    dateTimeFormat: 'MMM d, HH:mm',
    noPreviousSummaries: 'この発信者の過去 {0} 日間の要約はありません',
    troubleReceivingSummaries: '通話の要約を取得できません。<br>サポートに通知済みで、まもなく復旧します。',
  },
  es: {
    previousCallSummary: 'Resumen de la llamada anterior',
    agent: 'Agente',
    callDate: 'Fecha de la llamada',
    callDuration: 'Duración de la llamada',
    dateTimeFormat: 'MMM d, HH:mm',
    noPreviousSummaries: 'No hay resúmenes de esta persona en los últimos {0} días',
    troubleReceivingSummaries:
      'Tenemos problemas para obtener los resúmenes de llamadas.<br>Se ha avisado al soporte y el servicio se restablecerá pronto.',
  },
};
