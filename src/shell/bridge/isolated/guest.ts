import { type Encoded, encode } from '../../common/values';
import type { Bridge } from '../index';
import type { MainProcess } from './main-process';
import { createMessaging } from './messaging';

/** All windows share one pipe, so a guest may have only a few batches on their way. Its other messages wait in it. */
const mostBatches = 8;
const batchLength = 100;
const mostCharacters = 8_000_000;

function createHostSender(main: MainProcess): Bridge['sendToHost'] {
  const waiting: { message: Encoded; size: number }[] = [];
  const batchSizes: number[] = [];
  let characters = 0;

  function postBatch(): void {
    if (waiting.length === 0 || batchSizes.length === mostBatches) return;
    const batch = waiting.splice(0, batchLength);
    batchSizes.push(batch.reduce((sum, { size }) => sum + size, 0));
    main.post({ type: 'to-host', messages: batch.map(({ message }) => message), origin });
  }

  main.on('taken', () => {
    characters -= batchSizes.shift() ?? 0;
    postBatch();
  });

  return (channel, ...args) => {
    const message = encode({ channel: String(channel), args });
    const size = JSON.stringify(message).length;
    if (characters + size > mostCharacters) throw new RangeError("The host page can't take more messages now");
    characters += size;
    waiting.push({ message, size });
    postBatch();
  };
}

function refuse(): never {
  throw new Error('A guest reaches only the page that embeds it');
}

export function createGuestMessaging(main: MainProcess): Omit<Bridge, 'publish'> {
  const { on, once, off } = createMessaging(main);
  return { on, once, off, sendToHost: createHostSender(main), send: refuse, invoke: refuse, ask: refuse };
}

/** The browser asks a frame's handlers only with a question to the user, so they get an event of ours. */
export function answerClosing(main: MainProcess): void {
  main.on('may-close', () => {
    const event = document.createEvent('BeforeUnloadEvent');
    event.initEvent('beforeunload', false, true);
    return dispatchEvent(event) && !event.returnValue;
  });
}
