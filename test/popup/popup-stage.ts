import { spawn } from 'node:child_process';
import type { Locator, Page } from 'playwright-core';
import { expect, onTestFinished, vi } from 'vitest';
import type { TestDesktop } from '../support/desktop';
import { type ProductOptions, type RunningProduct, startProduct, type WindowReport } from '../support/product';

const patience = { timeout: 45_000, interval: 25 };

export const callFrom = (displayName: string, callID = displayName) =>
  ['voice:incoming-call-received', { call: { callID, displayName, phoneNumber: '+1 555 0142' } }] as const;

export const messageFrom = (displayName: string, text = 'Hello') =>
  ['chat:chat-message', { conversationId: displayName, messageId: '1', displayName, text }] as const;

/** Starts the product on a real display. Its notices stay for the whole test, unless `args` say otherwise. */
export async function startWithPopup(desktop: TestDesktop, options: ProductOptions = {}) {
  const product = await startProduct({ desktop, args: ['--ntimeout=600000'], ...options });
  await product.page('/notifications/');
  return { product, popup: new Popup(product, desktop) };
}

/** A window of another program, which prints the keys that it gets. */
export async function startOtherProgram(desktop: TestDesktop) {
  const env = { ...process.env, DISPLAY: desktop.display };
  const other = spawn('xev', ['-name', 'Other program', '-event', 'keyboard'], { env });
  onTestFinished(() => void other.kill());
  let output = '';
  other.stdout.on('data', (text) => (output += text));
  const id = Number(await desktop.run('xdotool', 'search', '--sync', '--onlyvisible', '--name', 'Other program'));
  const typed = () =>
    [...output.matchAll(/XmbLookupString gives 1 bytes: \(\w+\) "(.)"/g)].map(([, key]) => key).join('');
  return { id, typed };
}

/** The popup as the user has it: on the X server's screen, under a real pointer. */
export class Popup {
  constructor(
    private readonly product: RunningProduct,
    private readonly desktop: TestDesktop,
  ) {}

  page(): Promise<Page> {
    return this.product.page('/notifications/');
  }

  report(): Promise<WindowReport> {
    const isPopup = ({ url, nativeId }: WindowReport) => nativeId && url.includes('/notifications/');
    return vi.waitUntil(async () => (await this.product.get<WindowReport[]>('windows')).find(isPopup), patience);
  }

  async window() {
    return this.desktop.window((await this.report()).nativeId);
  }

  /** Each card's lines, joined by " | ", from the corner outwards. None while the window is hidden. */
  async cards(): Promise<string[]> {
    if (!(await this.window()).onScreen) return [];
    const texts = await (await this.page()).locator('app-notice-card .lines').allInnerTexts();
    return texts.map((text) => text.replaceAll('\n', ' | '));
  }

  /** Waits for these cards, in a window that is cut to them; or for the window to hide. */
  async shows(...cards: (string | RegExp)[]): Promise<void> {
    const expected = cards.map((card) => (typeof card === 'string' ? card : expect.stringMatching(card)));
    await expect.poll(() => this.cards()).toEqual(expected);
    await this.fitsItsCards();
  }

  async fitsItsCards(): Promise<void> {
    const stack = (await this.page()).locator('app-notifications-window-root');
    await vi.waitFor(async () => {
      const height = (await stack.boundingBox())?.height ?? 0;
      expect(await this.window()).toMatchObject(
        height > 0 ? { onScreen: true, bounds: { height }, shape: `384x${height}+0+0` } : { onScreen: false },
      );
    }, patience);
  }

  async pointAt(element: Locator): Promise<void> {
    await element.waitFor();
    await this.fitsItsCards();
    const [box, { bounds }] = await Promise.all([element.boundingBox(), this.window()]);
    if (!box) throw new Error('The element has gone.');
    const [x, y] = [bounds.x + box.x + box.width / 2, bounds.y + box.y + box.height / 2];
    await this.desktop.run('xdotool', 'mousemove', Math.round(x), Math.round(y));
  }

  /** Clicks the first button whose name holds the text, and takes the pointer away. */
  async click(name: string): Promise<void> {
    const button = (await this.page()).getByRole('button', { name }).first();
    // Waits until it takes clicks.
    await button.click({ trial: true });
    await this.pointAt(button);
    await this.desktop.run('xdotool', 'click', 1);
    await this.pointAway();
  }

  async pointAway(): Promise<void> {
    await this.desktop.run('xdotool', 'mousemove', 0, 0);
  }
}
