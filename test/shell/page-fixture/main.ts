/** An application that does what its test tells it to. */
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { app, desktop, messages, session, type WindowOptions, windows } from '#shell';

const folder = app.folder('application');
const heard: unknown[][] = [];

const stage = {
  app,
  desktop,
  messages,
  session,
  windows,
  heard,
  /** A listener that adds its name and values to `heard`. */
  hear:
    (name: string) =>
    (_event: unknown, ...values: unknown[]) =>
      heard.push([name, ...values]),
  address: (path: string) => `${pathToFileURL(folder)}/${path}`,
  create: (options: WindowOptions = {}) =>
    windows.create({ ...options, page: { bridgeScript: join(folder, 'preload-api.js'), ...options.page } }),
};
export type Stage = typeof stage;

session.userAgent += ' Fixture/1';
messages.handle('echo', (_event, value) => value);
messages.answer('who', ({ page }) => ({ id: page.id, pid: page.pid }));
messages.on('note', stage.hear('note'));
await app.ready();

process.on('message', async ({ script, values, turn }: { script?: string; values: unknown[]; turn: number }) => {
  if (!script) return;
  try {
    process.send?.({ turn, value: await new Function(`return ${script}`)()(stage, ...values) });
  } catch (error) {
    process.send?.({ turn, error: String(error) });
  }
});
