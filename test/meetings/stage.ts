/*
 * Opens meetings for tests, finds their windows and can kill a page's process. startMeeting
 * notifies the product and then hands over to meetingPage, which looks the page up by the address
 * that meetingUrl builds, so both work from the same code. Windows are told apart by the label in
 * their options. No state is kept here: what changes lives in the product that is passed in.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { vi } from 'vitest';
import { localMeetingHost } from '#shared/service-api/local-service';
import { findBrowser } from '../../src/shell/browser/find-browser.js';
import { Home } from '../support/home';
import type { ProductOptions, RunningProduct, WindowReport } from '../support/product';

export const meetingUrl = (code: string) => `https://${localMeetingHost}/${code}`;
export const designReview = '123-456-789';

export interface LabelledWindow extends WindowReport {
  alwaysOnTop: boolean;
  ignoresMouse: boolean;
  options: { label?: string };
}

/** A user whose browser has a camera that shows a test picture. */
export function withCamera(): ProductOptions {
  const home = new Home();
  const browser = join(home.path, 'bin/browser-with-camera');
  // The flag comes before "$@", so the product's own arguments still reach the browser. With exec
  // the browser takes over the shell's process, so a signal to that process hits the browser
  // itself. The bin directory must exist already, as writeFileSync makes none.
  writeFileSync(browser, `#!/bin/sh\nexec '${findBrowser()}' --use-fake-device-for-media-stream "$@"\n`, {
    mode: 0o755,
  });
  return { home, env: { CHROMIUM_PATH: browser } };
}

export async function windowsLabelled(product: RunningProduct, label: string): Promise<LabelledWindow[]> {
  return (await product.get<LabelledWindow[]>('windows')).filter(({ options }) => options.label === label);
}

export const meetingWindows = (product: RunningProduct) => windowsLabelled(product, '[MeetingWindow]');

/** The page of a meeting, once it knows who has come. */
export async function meetingPage(product: RunningProduct, code = designReview): Promise<Page> {
  const page = await product.page(meetingUrl(code));
  await page.waitForSelector('#self figcaption:not(:empty)');
  return page;
}

/** Opens a meeting as the host page does, for a guest. */
export async function startMeeting(product: RunningProduct, code = designReview): Promise<Page> {
  await product.notify('meeting:start-meeting', { meetingId: code, loginUrl: meetingUrl(code), title: code });
  const page = await meetingPage(product, code);
  // Without a limit of its own, vi.waitUntil gives up after a second.
  await vi.waitUntil(async () => (await meetingWindows(product)).every(({ visible }) => visible), 45_000);
  return page;
}

/** Ends a page's process, as a crash does. */
export async function crash(product: RunningProduct, { pageId }: WindowReport): Promise<void> {
  const { pid } = await product.get<{ pid: number }>(`page.${pageId}`);
  // To process.kill, 0 means the caller's own process group, so the test run would kill itself.
  if (pid <= 0) throw new Error('The page has no process yet.');
  process.kill(pid, 'SIGKILL');
}
