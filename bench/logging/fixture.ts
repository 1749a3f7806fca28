/** A window whose page logs a burst. Answers with the milliseconds until the page's next request is served. */
import { readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { app, messages, windows } from '#shell';
import { FileLogProcessor } from '../../src/main/logging/file-log-processor';
import { channels } from '../../src/main/messaging/channels';
import { grantRights } from '../../src/main/messaging/sender-rights';
import { payload, timed } from '../shell/traffic';

export type Destination = 'file' | 'nowhere';

const entries = 10_000;
/**
 * Encoded as JSON so that it can stand as a string literal in the script that the page runs.
 */
const text = JSON.stringify(`[MainWindow process];[Presence] changed;${payload}`);
const folder = app.folder('application');
const logs = app.folder('logs');

await app.lock();
await app.ready();
const { page } = windows.create({ page: { bridgeScript: join(folder, 'preload-bench.js') } });
// Names the channel that the page's burst is sent on.
grantRights(page, { channels: ['logger:send-message'] });
await page.load(pathToFileURL(join(folder, 'index.html')).href);
messages.handle('served', () => true);

/**
 * One turn, with a log processor and a relay of its own. For "nowhere" the processor is never
 * initialized but still receives the entries, so the messaging costs the same on both sides.
 */
async function burst(destination: Destination): Promise<number> {
  const files = new FileLogProcessor();
  if (destination === 'file') files.initialize(logs, '7d');
  const relay = channels.on('logger:send-message', (_event, level, entry) => files.write(level, entry));
  const time = await timed(() =>
    page.run(`for (let n = 0; n < ${entries}; n++) api.send('logger:send-message', 1, ${text}); api.invoke('served')`),
  );
  relay.unsubscribe();
  // Awaited before the files are read, so that entries still being written are counted too.
  await files.dispose();

  if (destination === 'file') {
    const written = readdirSync(logs).flatMap(
      (name) => readFileSync(join(logs, name), 'utf8').match(/\[Presence\]/g) ?? [],
    );
    // A fast answer would mean nothing if entries had been dropped, so a wrong count fails the
    // turn.
    if (written.length !== entries) throw new Error(`${written.length} of ${entries} entries reached the file.`);
    // Without this, the next turn with the file would find 20,000 entries instead of 10,000.
    rmSync(logs, { recursive: true });
  }
  return time;
}

process.on('message', async (destination: Destination) => process.send?.(await burst(destination)));
// Sent last, when the page is loaded and the listener for destinations is in place.
process.send?.('ready');
