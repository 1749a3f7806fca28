import { EventEmitter } from 'node:events';
import { expect, test } from 'vitest';
import type { Page } from '#shell';
import { recordingLogger } from '../testing/recording-logger';
import { getWindowInfos, hasTrackingWindow, trackWindow } from './window-registry';

test.each([
  ['https://login.example/authorize?code=secret#secret', 'destroyed', 'destroyed'],
  ['https://login.example/authorize#token=secret', 'render-process-gone', 'crashed'],
])('knows %s without its secrets, until %s', (address, event, reason) => {
  const logger = recordingLogger();
  const page = Object.assign(new EventEmitter(), { id: 3, pid: 77 });
  trackWindow(page as unknown as Page, address, '[Login]', logger);
  expect(getWindowInfos()).toEqual([
    { pid: 77, name: '[Login]', url: 'https://login.example/authorize', webContentsId: 3 },
  ]);

  page.emit(event, {}, { reason });
  expect(hasTrackingWindow(77)).toBe(false);
  expect(logger.lines).toContain(`AppWindow pid untracked: 77 label: [Login] by reason: ${reason}`);
  expect(logger.count('secret')).toBe(0);
});
