import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import type { Page, ShellWindow, WindowOptions } from '#shell';
import { type LaunchOptions, launch } from '../support/application';
import { useFixture } from '../support/fixture';
import type { Stage as FixtureStage } from './page-fixture/main';
import type { Api } from './page-fixture/preload-api';

declare global {
  /** In a page of the fixture. */
  const api: Api;
}

type Stage = FixtureStage & { window: ShellWindow; page: Page };

/** For the tests of one file: gives what starts the fixture with one window, which has loaded its first page. */
export function usePageStage() {
  const program = useFixture(join(import.meta.dirname, 'page-fixture'));

  return async (options: Pick<LaunchOptions, 'desktop'> & { window?: WindowOptions } = {}) => {
    const application = launch({ program, desktop: options.desktop });
    await application.ready();
    let lastTurn = 0;

    /** Runs a function in the main process. It travels as text, so it can use only what it is given. */
    function main<Result, Values extends unknown[]>(
      script: (stage: Stage, ...values: Values) => Result,
      ...values: Values
    ): Promise<Awaited<Result>> {
      const turn = ++lastTurn;
      return new Promise((resolve, reject) => {
        application.process.on('message', function take(reply: { turn: number; value: never; error?: string }) {
          if (reply.turn !== turn) return;
          application.process.off('message', take);
          if (reply.error) reject(new Error(reply.error));
          else resolve(reply.value);
        });
        application.process.send({ turn, script: String(script), values });
      });
    }

    await main(async (stage, windowOptions) => {
      stage.window = stage.create(windowOptions);
      stage.page = stage.window.page;
      await stage.page.load(stage.address('app/index?language=de#start'));
    }, options.window ?? {});

    return {
      application,
      main,
      heard: () => main(({ heard }) => heard),
      /** Runs a function among the page's own scripts, likewise as text. */
      inPage: <Result, Values extends unknown[]>(script: (...values: Values) => Result, ...values: Values) =>
        main(({ page }, text) => page.run(text), `(${script})(...${JSON.stringify(values)})`) as Promise<
          Awaited<Result>
        >,
    };
  };
}

/** A remote site for one test. @returns Its origin. */
export async function serve(listener: RequestListener): Promise<string> {
  const server = createServer(listener);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => {
    server.close().closeAllConnections();
  });
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

export const html = { 'Content-Type': 'text/html' };
