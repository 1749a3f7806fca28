/*
 * Sets the shell's messages from a page to the main process against plain calls of a binding.
 */
import { againstBareProtocol } from './bare-browser';
import { count, payload } from './traffic';

export const messageToMain = againstBareProtocol('A message to the main process', 'toMain', (page) =>
  Promise.all([
    new Promise<void>((resolve) => {
      // Numbers start at 0, so 1999 is the last of 2000.
      page.on('Runtime.bindingCalled', (call) => JSON.parse(call.payload)[0] === count - 1 && resolve());
    }),
    page.send('Runtime.evaluate', {
      expression: `for (let n = 0; n < ${count}; n++) post(JSON.stringify([n, ${payload}]))`,
    }),
  ]),
);
