/*
 * Holds the words of the two metric cards in each language. The English object of each card does
 * double duty: it is the text for both English entries and, through typeof, the shape that its
 * table is typed by. A new word therefore starts in the English object and is then added to the
 * other languages.
 */
import type { StringTable } from '../../model';

const totalQueuesTile = { totalQueues: 'Total Queues', globalTotalServiceLevel: 'Global Total Service Level' };

/**
 * Both English entries point to the same object. To word one of them differently, give it an
 * object of its own instead of editing the shared one.
 */
export const totalQueuesTileStrings: StringTable<typeof totalQueuesTile> = {
  en: totalQueuesTile,
  'en-GB': totalQueuesTile,
  nl: { totalQueues: 'Wachtrijen in totaal', globalTotalServiceLevel: 'Totaal serviceniveau' },
  de: { totalQueues: 'Warteschlangen insgesamt', globalTotalServiceLevel: 'Gesamt-Servicelevel' },
  it: { totalQueues: 'Code totali', globalTotalServiceLevel: 'Livello di servizio globale' },
  fr: { totalQueues: 'Files d’attente au total', globalTotalServiceLevel: 'Niveau de service global' },
  ja: { totalQueues: 'キューの合計', globalTotalServiceLevel: '全体のサービスレベル' },
  es: { totalQueues: 'Colas en total', globalTotalServiceLevel: 'Nivel de servicio global' },
};

/**
 * The card joins these into longer texts and adds the colons and spaces itself, as in "Queue:
 * Billing", so the words carry no punctuation. waitTimeExceeding is spoken in mid-sentence after
 * the wait, hence the small letter, while waitTimeExceeded stands alone as the clock's tooltip.
 * The word for seconds is spoken only when there is no wait, as in "0 seconds".
 */
const queuesExceedingTile = {
  queuesExceedingThreshold: 'Queues exceeding wait threshold',
  longestWait: 'Longest Wait',
  queue: 'Queue',
  waitTimeExceeding: 'wait time exceeding',
  waitTimeExceeded: 'Wait time exceeded',
  seconds: 'seconds',
};

export const queuesExceedingTileStrings: StringTable<typeof queuesExceedingTile> = {
  en: queuesExceedingTile,
  'en-GB': queuesExceedingTile,
  nl: {
    queuesExceedingThreshold: 'Wachtrijen boven de wachttijdgrens',
    longestWait: 'Langste wachttijd',
    queue: 'Wachtrij',
    waitTimeExceeding: 'wachttijd overschreden',
    waitTimeExceeded: 'Wachttijd overschreden',
    seconds: 'seconden',
  },
  de: {
    queuesExceedingThreshold: 'Warteschlangen über dem Wartelimit',
    longestWait: 'Längste Wartezeit',
    queue: 'Warteschlange',
    waitTimeExceeding: 'Wartezeit überschritten',
    waitTimeExceeded: 'Wartezeit überschritten',
    seconds: 'Sekunden',
  },
  it: {
    queuesExceedingThreshold: 'Code oltre la soglia di attesa',
    longestWait: 'Attesa massima',
    queue: 'Coda',
    waitTimeExceeding: 'tempo di attesa superato',
    waitTimeExceeded: 'Tempo di attesa superato',
    seconds: 'secondi',
  },
  fr: {
    queuesExceedingThreshold: 'Files au-delà du seuil d’attente',
    longestWait: 'Attente maximale',
    queue: 'File',
    waitTimeExceeding: 'temps d’attente dépassé',
    waitTimeExceeded: 'Temps d’attente dépassé',
    seconds: 'secondes',
  },
  ja: {
    queuesExceedingThreshold: '待ち時間のしきい値を超えたキュー',
    longestWait: '最長待ち時間',
    queue: 'キュー',
    waitTimeExceeding: '待ち時間超過',
    waitTimeExceeded: '待ち時間を超過しました',
    seconds: '秒',
  },
  es: {
    queuesExceedingThreshold: 'Colas que superan el umbral de espera',
    longestWait: 'Espera máxima',
    queue: 'Cola',
    waitTimeExceeding: 'tiempo de espera superado',
    waitTimeExceeded: 'Tiempo de espera superado',
    seconds: 'segundos',
  },
};
