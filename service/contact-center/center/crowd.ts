import type { Party } from '#shared/service-api/records';
import type { Center } from './center';
import type { Queue } from './queue';

// The customers who only fill the queues. They are offered to nobody, so that work comes only when a control sends it.

const names = [
  'Maya Castellanos',
  'Henrik Aalto',
  'Priya Raman',
  'Tomás Ferreira',
  'Grace Whitlock',
  'Yusuf Demir',
  'Ingrid Solberg',
  'Marcus Bell',
  'Aiko Tanabe',
  'Oliver Brandt',
  'Nadia Karim',
];

export function customerNumber(number: number): Party {
  const line = 130 + (number % 69);
  return {
    id: `customer-${number}`,
    displayName: names[number % names.length] as string,
    phoneNumber: `+1 415 555 0${line}`,
  };
}

/** Only in a line of more than five do they wait beyond the queue's limit. */
const patienceMs = (queue: Queue, size: number) => queue.secondsAllowed * (size > 5 ? 3000 : 800);

/** Makes a queue's crowd as large as that. */
export function setCrowd(center: Center, queue: Queue, size: number): void {
  queue.waiting.splice(0, Infinity, ...queue.waiting.filter(({ player }) => player));
  for (let place = 0; place < size; place++) {
    const waited = (patienceMs(queue, size) / 2) * (1 - (place + 1) / (size + 1));
    center.enqueue(queue, customerNumber(queue.id * 3 + place), undefined, Date.now() - waited);
  }
  center.changed();
}

/** Who has waited too long joins the end of the line again. */
export function moveCrowds(center: Center): void {
  for (const queue of center.queues) {
    const crowd = queue.waiting.filter(({ player }) => !player);
    for (const interaction of crowd) {
      if (Date.now() - interaction.queuedAt < patienceMs(queue, crowd.length)) continue;
      interaction.queuedAt = Date.now();
      center.requeue(interaction);
    }
  }
}
