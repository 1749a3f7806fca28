/*
 * Holds the display texts of the daily statistics in eight locales, as four independent tables.
 * Each table starts from an English object that serves twice: its typeof gives the keys for
 * StringTable, and its values are the "en" entry. The components pass a table to
 * useLocalizedStrings and read the texts by key, so renaming a key means changing it in each
 * language and in the component that reads it.
 */
import type { StringTable } from '../../model';

/**
 * The key totalWrapupTime has a small "u", while the statistics field displayed with it is
 * totalWrapUpTime, so the two names are not interchangeable.
 */
const statusTimeTotals = {
  totalAvailableTime: 'Total Available Time',
  totalWrapupTime: 'Total Wrap-up Time',
  totalNotReadyTime: 'Total Not Ready Time',
  totalOnCallTime: 'Total On Call Time',
  totalOnBreakTime: 'Total On Break Time',
  totalOnOtherTime: 'Total On Other Time',
};

/**
 * Both English locales point at the same object, so a change to an English label reaches both. The
 * other languages spell out all six labels, and a new total needs a text in each.
 */
export const statusTimeTotalsStrings: StringTable<typeof statusTimeTotals> = {
  en: statusTimeTotals,
  'en-GB': statusTimeTotals,
  nl: {
    totalAvailableTime: 'Totale tijd beschikbaar',
    totalWrapupTime: 'Totale nawerktijd',
    totalNotReadyTime: 'Totale tijd niet gereed',
    totalOnCallTime: 'Totale gesprekstijd',
    totalOnBreakTime: 'Totale pauzetijd',
    totalOnOtherTime: 'Totale overige tijd',
  },
  de: {
    totalAvailableTime: 'Gesamtzeit verfügbar',
    totalWrapupTime: 'Gesamtzeit Nachbearbeitung',
    totalNotReadyTime: 'Gesamtzeit nicht bereit',
    totalOnCallTime: 'Gesamtzeit im Gespräch',
    totalOnBreakTime: 'Gesamtzeit in der Pause',
    totalOnOtherTime: 'Gesamtzeit Sonstiges',
  },
  it: {
    totalAvailableTime: 'Tempo totale disponibile',
    totalWrapupTime: 'Tempo totale di post-chiamata',
    totalNotReadyTime: 'Tempo totale non pronto',
    totalOnCallTime: 'Tempo totale in chiamata',
    totalOnBreakTime: 'Tempo totale in pausa',
    totalOnOtherTime: 'Tempo totale in altre attività',
  },
  fr: {
    totalAvailableTime: 'Temps total disponible',
    totalWrapupTime: 'Temps total de post-traitement',
    totalNotReadyTime: 'Temps total non prêt',
    totalOnCallTime: 'Temps total en communication',
    totalOnBreakTime: 'Temps total en pause',
    totalOnOtherTime: 'Temps total en autres activités',
  },
  ja: {
    totalAvailableTime: '対応可能時間の合計',
    totalWrapupTime: '後処理時間の合計',
    totalNotReadyTime: '準備中の時間の合計',
    totalOnCallTime: '通話時間の合計',
    totalOnBreakTime: '休憩時間の合計',
    totalOnOtherTime: 'その他の時間の合計',
  },
  es: {
    totalAvailableTime: 'Tiempo total disponible',
    totalWrapupTime: 'Tiempo total de cierre',
    totalNotReadyTime: 'Tiempo total no preparado',
    totalOnCallTime: 'Tiempo total en llamada',
    totalOnBreakTime: 'Tiempo total en descanso',
    totalOnOtherTime: 'Tiempo total en otras tareas',
  },
};

/**
 * The full word is for the spoken text of a total under one minute, as in "0 minutes". The visible
 * figure takes its units from splitDuration instead.
 */
const statusTimeMinutes = { minutes: 'minutes' };

/**
 * StatusTimeTotal puts nothing but a 0 before this word, so no separate form for one minute is
 * kept.
 */
export const statusTimeMinutesStrings: StringTable<typeof statusTimeMinutes> = {
  en: statusTimeMinutes,
  'en-GB': statusTimeMinutes,
  nl: { minutes: 'minuten' },
  de: { minutes: 'Minuten' },
  it: { minutes: 'minuti' },
  fr: { minutes: 'minutes' },
  ja: { minutes: '分' },
  es: { minutes: 'minutos' },
};

const averageTimes = { averageCallTime: 'Average Call time', averageWrapUpTime: 'Average Wrap up time' };

/**
 * British English copies the English object and replaces one label. The spread has to come first
 * because the later property wins: "Average Call time" stays, and the other becomes "Average
 * Wrap-up time".
 */
export const averageTimesStrings: StringTable<typeof averageTimes> = {
  en: averageTimes,
  'en-GB': { ...averageTimes, averageWrapUpTime: 'Average Wrap-up time' },
  nl: { averageCallTime: 'Gemiddelde gesprekstijd', averageWrapUpTime: 'Gemiddelde nawerktijd' },
  de: {
    averageCallTime: 'Durchschnittliche Gesprächszeit',
    averageWrapUpTime: 'Durchschnittliche Nachbearbeitungszeit',
  },
  it: { averageCallTime: 'Durata media delle chiamate', averageWrapUpTime: 'Tempo medio di post-chiamata' },
  fr: { averageCallTime: 'Durée moyenne des appels', averageWrapUpTime: 'Durée moyenne du post-traitement' },
  ja: { averageCallTime: '平均通話時間', averageWrapUpTime: '平均後処理時間' },
  es: { averageCallTime: 'Duración media de llamada', averageWrapUpTime: 'Tiempo medio de cierre' },
};

/**
 * CounterCard reads a label out directly after its number, as in "2 Missed calls", so a new text
 * has to make sense in that position.
 */
const callCounters = { callsHandled: 'Calls handled', transferOut: 'Transfer out', missedCalls: 'Missed calls' };

export const callCountersStrings: StringTable<typeof callCounters> = {
  en: callCounters,
  'en-GB': callCounters,
  nl: { callsHandled: 'Afgehandelde oproepen', transferOut: 'Doorverbonden', missedCalls: 'Gemiste oproepen' },
  de: { callsHandled: 'Bearbeitete Anrufe', transferOut: 'Weitergeleitet', missedCalls: 'Verpasste Anrufe' },
  it: { callsHandled: 'Chiamate gestite', transferOut: 'Trasferite', missedCalls: 'Chiamate perse' },
  fr: { callsHandled: 'Appels traités', transferOut: 'Appels transférés', missedCalls: 'Appels manqués' },
  ja: { callsHandled: '対応した通話', transferOut: '転送した通話', missedCalls: '不在着信' },
  es: { callsHandled: 'Llamadas atendidas', transferOut: 'Transferidas', missedCalls: 'Llamadas perdidas' },
};
