/*
 * Holds the translated texts of the footer under a call's panels. Four of them compete for the one
 * submit button, where InteractionFooter chooses by the state of the call and the form; the others
 * name the transcript button and the footer region.
 */
import type { StringTable } from '../../../model';

/**
 * The type of the table comes from this object, so its keys are the ones the translations have to
 * follow. closeWhenEnded shows during the call, whatever the form holds, while
 * fillInMandatoryFields shows only after it. interactionActions is never visible: it is the label
 * that screen readers get for the section.
 */
const en = {
  goToClassification: 'Go to classification',
  closeWhenEnded: 'You can close the interaction after the call is ended',
  closeAndGoAvailable: 'Close and go available',
  fillInMandatoryFields: 'Fill in mandatory fields',
  interactionActions: 'Interaction actions',
  showTranscriptText: 'Show live transcript',
};

/**
 * en-GB reuses the English object itself; a British wording of its own would need a copy with the
 * changed keys, as previousCallSummaryStrings does.
 */
export const interactionFooterStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: {
    goToClassification: 'Naar classificatie',
    closeWhenEnded: 'U kunt de interactie sluiten nadat het gesprek is beëindigd',
    closeAndGoAvailable: 'Sluiten en beschikbaar worden',
    fillInMandatoryFields: 'Vul de verplichte velden in',
    interactionActions: 'Acties voor de interactie',
    showTranscriptText: 'Live transcript weergeven',
  },
  de: {
    goToClassification: 'Zur Klassifizierung',
    closeWhenEnded: 'Sie können die Interaktion nach dem Anruf schließen',
    closeAndGoAvailable: 'Schließen und verfügbar werden',
    fillInMandatoryFields: 'Pflichtfelder ausfüllen',
    interactionActions: 'Aktionen für die Interaktion',
    showTranscriptText: 'Live-Transkript anzeigen',
  },
  it: {
    goToClassification: 'Vai alla classificazione',
    closeWhenEnded: 'Puoi chiudere l’interazione al termine della chiamata',
    closeAndGoAvailable: 'Chiudi e diventa disponibile',
    fillInMandatoryFields: 'Compila i campi obbligatori',
    interactionActions: 'Azioni dell’interazione',
    showTranscriptText: 'Mostra trascrizione in tempo reale',
  },
  fr: {
    goToClassification: 'Aller à la classification',
    closeWhenEnded: 'Vous pourrez fermer l’interaction à la fin de l’appel',
    closeAndGoAvailable: 'Fermer et devenir disponible',
    fillInMandatoryFields: 'Remplissez les champs obligatoires',
    interactionActions: 'Actions de l’interaction',
    showTranscriptText: 'Afficher la transcription en direct',
  },
  ja: {
    goToClassification: '分類へ進む',
    closeWhenEnded: '通話の終了後に対応を閉じることができます',
    closeAndGoAvailable: '閉じて対応可能にする',
    fillInMandatoryFields: '必須項目を入力してください',
    interactionActions: '対応の操作',
    showTranscriptText: 'ライブ文字起こしを表示',
  },
  es: {
    goToClassification: 'Ir a la clasificación',
    closeWhenEnded: 'Podrá cerrar la interacción cuando finalice la llamada',
    closeAndGoAvailable: 'Cerrar y pasar a disponible',
    fillInMandatoryFields: 'Rellene los campos obligatorios',
    interactionActions: 'Acciones de la interacción',
    showTranscriptText: 'Mostrar transcripción en directo',
  },
};
