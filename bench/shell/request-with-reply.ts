/*
 * Sets the shell's requests against a binding call that is answered by an evaluation in the page.
 */
import { againstBareProtocol } from './bare-browser';
import { count, payload } from './traffic';

export const requestWithReply = againstBareProtocol('A request with its reply', 'request', (page) => {
  page.on(
    'Runtime.bindingCalled',
    (call) => void page.send('Runtime.evaluate', { expression: `reply(${call.payload})` }),
  );
  // Each request replaces `reply`, which works because the loop awaits one before the next.
  const ask = `new Promise((resolve) => { self.reply = resolve; post(JSON.stringify(${payload})); })`;
  return page.send('Runtime.evaluate', {
    expression: `(async () => { for (let n = 0; n < ${count}; n++) await ${ask}; })()`,
    awaitPromise: true,
  });
});
