/*
 * Gives a page its channels to the main process. Arriving messages go to the listeners of their
 * channel, in the order in which these were added. `invoke` numbers its request and waits for the
 * `reply` with that number, while `ask` holds the page up until the answer is there.
 */
import { decode, encode, type Outcome, unwrap } from '../../common/values';
import type { Bridge, BridgeListener } from '../index';
import type { MainProcess } from './main-process';

export function createMessaging(main: MainProcess): Omit<Bridge, 'publish'> {
  // Lists are replaced, never changed, so that listeners may come and go during a message.
  const listeners = new Map<string, { listener: BridgeListener; once: boolean }[]>();
  const requests = new Map<number, (outcome: Outcome) => void>();
  let lastRequest = 0;

  const listenersOf = (channel: string) => listeners.get(channel) ?? [];
  const adder = (once: boolean) => (channel: string, listener: BridgeListener) => {
    listeners.set(channel, [...listenersOf(channel), { listener, once }]);
  };

  main.on('message', ({ channel, args, origin }) => {
    // A message that names an origin is dropped if the page is of another one.
    if (origin !== undefined && origin !== location.origin) return;
    const called = listenersOf(channel);
    // Done before the calls: afterwards, this would overwrite what the listeners themselves have
    // added or removed.
    listeners.set(
      channel,
      called.filter(({ once }) => !once),
    );
    const values = decode(args) as unknown[];
    for (const { listener } of called) {
      try {
        listener({ channel }, ...values);
      } catch (error) {
        // One listener's error is reported as uncaught, and the others still get the message.
        reportError(error);
      }
    }
  });

  main.on('reply', ({ request, outcome }) => {
    requests.get(request)?.(outcome);
    requests.delete(request);
  });

  return {
    on: adder(false),
    once: adder(true),
    off(channel, listener) {
      // Each call removes one entry, the latest: of a, b, a, taking off a leaves a, b.
      const index = listenersOf(channel).findLastIndex((entry) => entry.listener === listener);
      if (index >= 0) listeners.set(channel, listenersOf(channel).toSpliced(index, 1));
    },
    send: (channel, ...args) => main.post({ type: 'send', channel: String(channel), args: encode(args) }),
    async invoke(channel, ...args) {
      const request = ++lastRequest;
      main.post({ type: 'invoke', request, channel: String(channel), args: encode(args) });
      // The promise's function runs at once, so the request is registered in the same task that
      // posted it.
      return unwrap(await new Promise((resolve) => requests.set(request, resolve)));
    },
    sendToHost() {
      throw new Error('Only a guest has a host page');
    },
    ask: (channel) => main.query({ type: 'ask', channel: String(channel) }),
  };
}
