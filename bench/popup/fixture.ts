/** One plain window in the colour that its parent names, shown and hidden where the popup stands. */
import { app, windows } from '#shell';

await app.lock();
await app.ready();
const window = windows.create({ x: 1200, y: 848, width: 400, height: 136, frame: false, show: false });
await window.page.load(`data:text/html,${encodeURIComponent(`<body style="background: ${process.argv[2]}">`)}`);

export type WindowTask = 'showInactive' | 'hide';

process.on('message', (task: WindowTask) => {
  window[task]();
  process.send?.(0);
});
process.send?.('ready');
