/*
 * Starts a browser that is driven through its debugging pipe, and builds figures that compare a
 * fixture's task with the same traffic in plain protocol calls. Such a figure starts both
 * programs, prepares a page with a binding and hands it to the bare task in each turn. Both times
 * are divided by the number of messages, which gives microseconds for one.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { Connection, type Target } from '../../src/shell/browser/connection';
import { findBrowser } from '../../src/shell/browser/find-browser.js';
import { Switches } from '../../src/shell/browser/switches';
import { type Figure, sideBySide, type Workbench } from '../figure';
import type { Task } from './fixture/main';
import { startFixture } from './fixture-application';
import { count, timed } from './traffic';

/** The browser with the shell's switches and nothing else of it, showing one page in a plain window. */
export function startBareBrowser({ folder, env }: Workbench, url: string) {
  // The switch against a startup window is dropped because the page given with --app needs one.
  // For root the sandbox is turned off, as Chromium refuses to start with it.
  const args = [
    ...new Switches().toArguments().filter((argument) => argument !== '--no-startup-window'),
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
    `--user-data-dir=${join(folder, 'bare')}`,
    '--remote-debugging-pipe',
    '--window-size=800,600',
    `--app=${url}`,
  ];
  const child = spawn(findBrowser() ?? 'chromium', args, {
    env,
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
  });
  const exited = once(child, 'exit');
  // The browser reads commands from descriptor 3 and writes its answers to 4.
  const connection = new Connection(child.stdio[4] as Readable, child.stdio[3] as Writable);
  // The browser may be gone before it answers the close, so that error is ignored and the exit is
  // what counts.
  const end = () => Promise.all([connection.browser.send('Browser.close').catch(() => {}), exited]);
  return { pid: child.pid, connection, end };
}

/**
 * A figure that sets a task of the fixture against the same traffic in bare protocol calls.
 * @param bareTask Gets a page with the binding `post`.
 */
export function againstBareProtocol(name: string, task: Task, bareTask: (page: Target) => Promise<unknown>): Figure {
  return {
    name,
    against: 'for the bare protocol',
    unit: 'µs',
    limit: 2,
    async measure(workbench) {
      const fixture = await startFixture(workbench.env);
      workbench.afterwards(fixture.end);
      const { connection, end } = startBareBrowser(workbench, 'data:text/html,');
      workbench.afterwards(end);
      const { targetId } = await connection.browser.send('Target.createTarget', { url: 'about:blank' });
      const page = await connection.attach(targetId);
      // Calls of a binding are reported as events of this domain, so it has to be enabled.
      await page.send('Runtime.enable');
      await page.send('Runtime.addBinding', { name: 'post' });

      // 100 ms for 2000 messages make 50 µs for each.
      const forOne = (milliseconds: number) => (milliseconds * 1000) / count;
      return sideBySide(7, {
        ours: () => fixture.perform(task).then(forOne),
        // Listeners of the turn before would otherwise react to this turn's calls as well.
        reference: () => timed(() => bareTask(page.removeAllListeners())).then(forOne),
      });
    },
  };
}
