/*
 * Sets the shell's messages to a page against evaluations that are all sent at once and awaited
 * together.
 */
import { againstBareProtocol } from './bare-browser';
import { count, payload } from './traffic';

export const messageToPage = againstBareProtocol('A message to a page', 'toPage', (page) =>
  Promise.all(
    Array.from({ length: count }, (_, number) =>
      page.send('Runtime.evaluate', { expression: `void (self.latest = [${number}, ${payload}])` }),
    ),
  ),
);
