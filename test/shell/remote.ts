import { join } from 'node:path';
import { vi } from 'vitest';
import { type LaunchOptions, launch } from '../support/application';
import { useFixture } from '../support/fixture';
import type { Scope } from './remote-fixture/main';

/** An application in which a test runs functions of its own. They travel as text, and see only their arguments. */
export function useRemoteShell(defaults: LaunchOptions = {}) {
  const program = useFixture(join(import.meta.dirname, 'remote-fixture'));

  async function start(options: LaunchOptions = {}) {
    const application = launch({ program, ...defaults, ...options });
    await application.ready();
    const run = <Result, Value>(work: (scope: Scope, value: Value) => Result, value?: Value) =>
      application.set<Awaited<Result>>('run', { source: String(work), value });
    const heard = () => run(({ heard }) => heard);

    /** Opens a window and waits for its page. */
    async function open(windowOptions: Parameters<Scope['open']>[0] = {}) {
      const id = await run(({ open }, value) => open(value).id, windowOptions);
      await vi.waitUntil(async () => (await heard()).includes(`${id} ready-to-show`), 45_000);
      const { nativeId } = await application.get<{ nativeId: number }>(`window.${id}`);
      type ShellWindow = ReturnType<Scope['open']>;
      return {
        id,
        nativeId,
        state: () => application.get<Record<string, unknown>>(`window.${id}`),
        run: <Result>(work: (window: ShellWindow) => Result) =>
          application.set<Awaited<Result>>('run', { source: `({ windows }) => (${work})(windows.byId(${id}))` }),
      };
    }
    return Object.assign(application, { run, heard, open });
  }
  return { program, start };
}
