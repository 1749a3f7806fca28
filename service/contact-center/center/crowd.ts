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

/** They give up before the queue's limit, so their waits alone never make it exceed. */
const patienceMs = (queue: Queue) => queue.secondsAllowed * 800;

/** Makes a queue's crowd as large as that. */
export function setCrowd(center: Center, queue: Queue, size: number): void {
  queue.waiting.splice(0, Infinity, ...queue.waiting.filter(({ player }) => player));
  for (let place = 0; place < size; place++) {
    const waited = (patienceMs(queue) / 2) * (1 - (place + 1) / (size + 1));
    center.enqueue(queue, customerNumber(queue.id * 3 + place), undefined, Date.now() - waited);
  }
  center.changed();
}

/** Who has waited too long joins the end of the line again. */
export function moveCrowds(center: Center): void {
  for (const queue of center.queues) {
    for (const interaction of queue.waiting.filter(({ player }) => !player)) {
      if (Date.now() - interaction.queuedAt < patienceMs(queue)) continue;
      interaction.queuedAt = Date.now();
      center.requeue(interaction);
    }
  }
}
