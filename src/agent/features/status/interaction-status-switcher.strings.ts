/*
 * Holds the texts of the interaction status menu by language: names of built-in statuses, the
 * heading of the list and the label of its trigger.
 */
import type { StringTable } from '../../model';

/**
 * The English texts also give the table its type, so a key added here belongs in the other
 * languages too. The switcher picks the four status names out by key and matches them to a status
 * entry's label, so the keys can't be renamed on their own. closeInteraction stands in as heading
 * when the interaction has no title.
 */
const en = {
  Available: 'Available',
  AcceptInternalCalls: 'Accept internal calls',
  BusyOnBreak: 'Busy on break',
  NotSet: 'Not ready',
  closeInteraction: 'Close interaction and set status to',
  showOtherActions: 'Show other actions',
};

/**
 * Both English locales share one object. The other languages take showOtherActions from it, so a
 * change to that text shows up in all of them.
 */
export const interactionStatusSwitcherStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  nl: {
    Available: 'Beschikbaar',
    AcceptInternalCalls: 'Interne oproepen aannemen',
    BusyOnBreak: 'Met pauze',
    NotSet: 'Niet gereed',
    closeInteraction: 'Interactie sluiten en status instellen op',
    showOtherActions: en.showOtherActions,
  },
  de: {
    Available: 'Verfügbar',
    AcceptInternalCalls: 'Interne Anrufe annehmen',
    BusyOnBreak: 'In der Pause',
    NotSet: 'Nicht bereit',
    closeInteraction: 'Interaktion schließen und Status setzen',
    showOtherActions: en.showOtherActions,
  },
  it: {
    Available: 'Disponibile',
    AcceptInternalCalls: 'Accetta chiamate interne',
    BusyOnBreak: 'In pausa',
    NotSet: 'Non pronto',
    closeInteraction: 'Chiudi l’interazione e passa a',
    showOtherActions: en.showOtherActions,
  },
  fr: {
    Available: 'Disponible',
    AcceptInternalCalls: 'Accepter les appels internes',
    BusyOnBreak: 'En pause',
    NotSet: 'Pas prêt',
    closeInteraction: 'Fermer l’interaction et passer à',
    showOtherActions: en.showOtherActions,
  },
  ja: {
    Available: '対応可能',
    AcceptInternalCalls: '内線通話を受け付ける',
    BusyOnBreak: '休憩中',
    NotSet: '準備中',
    closeInteraction: '対応を終了してステータスを変更',
    showOtherActions: en.showOtherActions,
  },
  es: {
    Available: 'Disponible',
    AcceptInternalCalls: 'Aceptar llamadas internas',
    BusyOnBreak: 'En descanso',
    NotSet: 'No preparado',
    closeInteraction: 'Cerrar la interacción y pasar a',
    showOtherActions: en.showOtherActions,
  },
};
