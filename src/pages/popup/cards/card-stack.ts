import { appResetNotifications } from '#shared/channels/missed-events';
import { endsRinging, isCallUpdate } from '#shared/channels/ringing-calls';
import type { AppNotification } from '#shared/channels/types';
import { type Card, cardOf } from './card';

const maxShown = 4;
/** With the gap: the highest card, and the bar that counts the waiting ones. */
const cardHeight = 144;
const barHeight = 48;

export const keyOf = ({ kind, id }: Card) => `${kind} ${id}`;

export const isCall = ({ kind }: Card) => kind === 'call' || kind === 'queueCall';

/** How many cards are shown at once. The others wait for their turn. */
export function capacityOf(height: number): number {
  return Math.max(1, Math.min(Math.floor((height - barHeight) / cardHeight), maxShown));
}

/** The cards after a bus record, from the corner outwards. Calls come first: they can't wait, and their buttons must not move. */
export function afterRecord(cards: Card[], record: AppNotification): Card[] {
  if (record.type === appResetNotifications) return [];
  const card = cardOf(record);
  if (!card) return cards.filter((other) => !isCall(other) || !endsRinging(record, other.id));
  const earlier = cards.find((other) => keyOf(other) === keyOf(card));
  if (earlier) return cards.with(cards.indexOf(earlier), { ...card, count: earlier.count + 1 });
  if (isCallUpdate(record)) return cards;
  return cards.toSpliced(isCall(card) ? cards.filter(isCall).length : cards.length, 0, card);
}
