import type { Frame, Page } from 'playwright-core';
import { vi } from 'vitest';

/** Waits for the latest guest or frame whose address begins so. */
export const frameAt = (host: Page, address: string): Promise<Frame> =>
  vi.waitUntil(() => host.frames().findLast((frame) => frame.url().startsWith(address)), { timeout: 45_000 });
