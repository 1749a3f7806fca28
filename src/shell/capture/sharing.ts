import { randomUUID } from 'node:crypto';
import type { Browser } from '../browser/browser';
import type { Switch } from '../browser/switches';
import type { Displays } from '../desktop/displays';
import { ask, XServer } from '../x11/x-server';
import { openMirror } from './mirror';
import { placeSharingBar } from './sharing-bar';
import { shareableWindows } from './sources';

/** The browser takes the window that bears this name without showing its picker. */
const token = randomUUID();
export const sharingSwitch: Switch = ['auto-select-window-capture-source-by-title', token];

const choiceLimitMs = 10_000;

export interface SharedSource {
  streamId: string;
  end(): void;
}

/** Turns a screen or a window into a stream that one page can take. */
export class Sharing {
  /** One at a time: all bear the same name. */
  private latest: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly browser: Browser,
    private readonly displays: Displays,
  ) {}

  /** @param isWanted False once the document that asked is gone: its successor must not get the stream. */
  start(sourceId: string, browserWindowId: number, isWanted: () => boolean): Promise<SharedSource> {
    const started = this.latest.then(async () => {
      const x = await XServer.connect();
      if (!x) throw new Error('There is no screen to share');
      let mirror: { window: number; stop(): void } | undefined;
      const end = () => {
        mirror?.stop();
        x.close();
      };
      try {
        if (sourceId.startsWith('screen:')) mirror = await openMirror(x, () => this.areaOf(sourceId));
        const window =
          mirror?.window ?? (await shareableWindows(x)).find((each) => sourceId === `window:${each.window}:0`)?.window;
        const streamId = window && (await this.choose(x, window, browserWindowId));
        if (!streamId || !isWanted()) throw new Error(`"${sourceId}" can't be shared`);
        placeSharingBar(x, this.displays, this.browser.profileFolder);
        return { streamId, end };
      } catch (error) {
        end();
        throw error;
      }
    });
    this.latest = started.catch(() => {});
    return started;
  }

  private areaOf(sourceId: string) {
    const display = this.displays.all.find(({ id }) => sourceId === `screen:${id}`);
    return display && this.displays.areaOf(display);
  }

  private async choose(x: XServer, window: number, browserWindowId: number): Promise<string> {
    const { client, atoms } = x;
    const name = await ask<{ type: number; data: Buffer }>((reply) =>
      client.GetProperty(0, window, atoms.WM_NAME, 0, 0, 65_536, reply),
    );
    client.ChangeProperty(0, window, atoms.WM_NAME, atoms.STRING, 8, Buffer.from(token));
    // Any reply proves that the server has taken note.
    await x.sizeOf(window);
    try {
      return await this.browser.control.evaluate<string>(`(async () => {
        const [tab] = await chrome.tabs.query({ windowId: ${browserWindowId} });
        return new Promise((resolve) => {
          const request = chrome.desktopCapture.chooseDesktopMedia(['window'], tab, resolve);
          setTimeout(() => resolve(chrome.desktopCapture.cancelChooseDesktopMedia(request)), ${choiceLimitMs});
        });
      })()`);
    } finally {
      if (name?.type) client.ChangeProperty(0, window, atoms.WM_NAME, name.type, 8, name.data);
      else client.DeleteProperty(window, atoms.WM_NAME);
      await x.sizeOf(window);
    }
  }
}
