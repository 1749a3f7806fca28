/*
 * Reads an HTTPS feed through a headless browser that accepts its certificate, where a direct
 * request from Node.js fails. `startFeed` runs the server and the browser and hands out the
 * control extension, which `readFromFeed` takes as its `browser`. The test picks the server's
 * behaviour by path and counts closed responses to see that no request is left open.
 */
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import type { RequestListener } from 'node:http';
import { createServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createCertificate } from '../../service/http/certificate';
import { BrowserProcess } from '../../src/shell/browser/browser-process';
import { ControlExtension, writeControlExtension } from '../../src/shell/browser/control-extension';
import { Switches } from '../../src/shell/browser/switches';
import { readFromFeed } from '../../src/shell/updates/feed-reader';

/** A feed whose certificate the browser trusts, and Node.js doesn't. */
async function startFeed(listener: RequestListener) {
  const { keyDigest, ...credentials } = createCertificate('127.0.0.1');
  const asked = vi.fn(listener);
  // Port 0 lets the system choose a free port, which can be read from `address()` only once the
  // server is listening.
  const server = createServer(credentials, asked).listen(0, '127.0.0.1');
  await once(server, 'listening');

  const folder = mkdtempSync(join(tmpdir(), 'kessa-feed-'));
  const extension = join(folder, 'control');
  writeControlExtension(extension);
  const switches = new Switches();
  switches.add('headless', 'new');
  switches.add('user-data-dir', folder);
  // Excuses certificate errors for this one key only. Chromium honours the switch only together
  // with `user-data-dir`.
  switches.add('ignore-certificate-errors-spki-list', keyDigest);
  // Chromium refuses to start as root with its sandbox on. Windows has no `getuid`, hence the
  // optional call.
  if (process.getuid?.() === 0) switches.add('no-sandbox');
  const program = new BrowserProcess(switches.toArguments(), { showOutput: false });
  // Registered before the extension is loaded, so a failed load is cleaned up too. The browser has
  // to end before its profile folder is removed.
  onTestFinished(() => {
    program.end();
    server.close().closeAllConnections();
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  });
  const browser = await ControlExtension.load(program.connection, extension);
  return { asked, browser, url: new URL(`https://127.0.0.1:${(server.address() as AddressInfo).port}`) };
}

test('what only the browser can reach comes through it, whole and without cookies, until it is cancelled', async () => {
  const content = Buffer.alloc(3_000_000, 'some bytes, ');
  const ended = vi.fn();
  const { asked, browser, url } = await startFeed(({ url }, response) => {
    response.on('close', ended).setHeader('Set-Cookie', 'seen=1; Secure; SameSite=None');
    if (url === '/refused') response.writeHead(403).end();
    else if (url === '/endless') response.write(content);
    else if (url !== '/silent') response.end(content);
  });
  const read = (path: string, options = {}) =>
    readFromFeed(new URL(path, url), { headers: { 'X-Account': '7' }, maxBytes: 9e9, browser, ...options });

  // Without a browser the TLS handshake fails, so the listener never sees this request and it is
  // missing from the counts below.
  await expect(readFromFeed(url, { headers: {}, maxBytes: 9e9 })).rejects.toThrow('net::ERR_FAILED');
  expect((await read('/')).equals(content)).toBe(true);
  // The limit stops the reading early but isn't exact: the result may be longer than 10 bytes.
  expect((await read('/', { maxBytes: 10 })).length).toBeLessThan(content.length);
  await expect(read('/refused')).rejects.toThrow('(403)');
  await expect(read('/silent', { browserLimitMs: 100 })).rejects.toThrow('net::ERR_FAILED');
  for (const [{ headers }] of asked.mock.calls) {
    expect(headers).toMatchObject({ 'x-account': '7' });
    expect(headers.cookie).toBeUndefined();
  }

  // Four responses have closed: two for `/`, one for `/refused` and one for `/silent`, which the
  // server never ends itself.
  await expect.poll(() => ended).toHaveBeenCalledTimes(4);
  const cancelling = new AbortController();
  // Progress means that part of the body has arrived, so the abort hits a running transfer. The
  // fifth close shows that it reaches the server.
  const onProgress = () => cancelling.abort(new Error('Cancelled'));
  await expect(read('/endless', { signal: cancelling.signal, onProgress })).rejects.toThrow('Cancelled');
  await expect.poll(() => ended).toHaveBeenCalledTimes(5);
});
