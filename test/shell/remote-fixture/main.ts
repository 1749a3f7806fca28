// An application without a mind of its own: a test sends it functions to run, through `remote.ts`.
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { app, desktop, type ShellWindow, type WindowOptions, windows } from '#shell';
import { tests } from '../../../src/shell/test-channel';

const heard: string[] = [];
const secondStarts: string[][] = [];

function open(options: WindowOptions = {}, address = 'index.html'): ShellWindow {
  const window = windows.create(options);
  const events = [
    ...['show', 'hide', 'minimize', 'restore', 'maximize', 'unmaximize', 'enter-full-screen', 'leave-full-screen'],
    ...['focus', 'blur', 'move', 'resize', 'ready-to-show', 'close', 'closed'],
  ] as const;
  for (const event of events) window.on(event as 'show', () => heard.push(`${window.id} ${event}`));
  window.page.load(pathToFileURL(join(app.folder('application'), address)).href).catch(() => {});
  return window;
}

const scope = { app, desktop, windows, open, heard, secondStarts };
export type Scope = typeof scope;

for (const event of ['before-quit', 'will-quit'] as const) app.on(event, () => console.log(event));
app.on('second-instance', (_event, commandLine) => secondStarts.push(commandLine.slice(1)));
app.addSwitch('disable-features', 'FirstFeature');
app.addSwitch('disable-features', 'SecondFeature');

try {
  const folder = process.argv.find((argument) => argument.startsWith('--data='))?.slice('--data='.length);
  if (folder) app.setFolder('userData', folder);
  if (!process.argv.includes('--no-lock') && !(await app.lock())) app.exit(0);
  await app.ready();
} catch (error) {
  console.error((error as Error).message);
  app.exit(1);
}

tests.expose('run', {
  set: ({ source, value }: { source: string; value: unknown }) => new Function(`return ${source}`)()(scope, value),
});
