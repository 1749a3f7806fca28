/*
 * Takes the example extension out of the manual, installs it beside a copy that throws, and checks
 * that the example still works. The files are written into the user data before sign-in, and the
 * feature flag is set before it too. The product's log, the opened addresses and a file written by
 * the example then serve as evidence.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { startProduct } from '../support/product';
import { serviceOf } from '../support/service';
import { signIn } from '../support/sign-in';

const manual = readFileSync(join(import.meta.dirname, '../../docs/extensions.md'), 'utf8');
/**
 * Matches a line with just the path in backticks, an empty line and a fenced block, and captures
 * path and content. Changing that form in the manual would hide the file from this test.
 */
const exampleFiles = [...manual.matchAll(/^`(kessa-extensions\/\S+)`\n\n```\w+\n(.*?)```/gms)];

const brokenCode = `module.exports = {
  name: 'broken',
  initialize({ registerUrlProcessorHandler }) {
    registerUrlProcessorHandler(() => { throw new Error('in the handler'); });
    setTimeout(() => { throw new Error('in a timer'); });
  },
  dispose() { throw new Error('at the end'); },
};`;

test('the example of the manual takes its links, beside an extension that throws wherever it can', async () => {
  const product = await startProduct({ args: ['--call-mode=webRtc'] });
  for (const [, path = '', content = ''] of exampleFiles) {
    // Scripts are replaced by the throwing code; other files keep their content under the new
    // name.
    const brokenContent = path.endsWith('.js') ? brokenCode : content.replaceAll('ticket-links', 'broken');
    for (const [file, text] of [
      [join(product.userData, path), content],
      [join(product.userData, path.replace('ticket-links', 'broken')), brokenContent],
    ] as const) {
      mkdirSync(dirname(file), { recursive: true });
      writeFileSync(file, text);
    }
  }

  const service = await serviceOf(product.userData);
  await service.control('feature', { flag: 'desktop.kessaExtensions' });
  const host = await signIn(product);
  await expect.poll(() => product.log()).toContain('ticket-links initialized successfully');
  await expect.poll(() => product.log()).toMatch(/Uncaught exception in extension broken.*in a timer/s);
  await expect.poll(() => product.log()).toContain('Enable custom protocol handling');

  // The closing 0 gives the evaluation a plain result instead of a window.
  await host.evaluate(`open('https://tickets.example/42'); open('https://other.example/'); 0`);
  // The ticket link is missing here because the example took it, although the other handler threw.
  await expect.poll(() => product.home.opened()).toEqual(['https://other.example/']);
  const taken = readFileSync(join(product.userData, 'kessa-extensions/node_modules/ticket-links/tickets.txt'), 'utf8');
  expect(taken).toBe('https://tickets.example/42\n');

  await product.quit();
  expect(product.log()).toContain('Extension broken failed to dispose');
  expect(product.output).not.toContain('crashed');
});
