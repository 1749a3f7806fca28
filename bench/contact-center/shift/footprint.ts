import type { CDPSession, Page } from 'playwright-core';

export interface Footprint {
  heap: number;
  nodes: number;
  listeners: number;
}

/** What the page holds once its garbage is gone. */
export async function footprintOf(page: Page): Promise<Footprint> {
  const devTools: CDPSession = await page.context().newCDPSession(page);
  await devTools.send('Runtime.enable');
  // The developer tools keep what the page has logged.
  await devTools.send('Runtime.discardConsoleEntries');
  for (let round = 0; round < 3; round++) await devTools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devTools.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners } = await devTools.send('Memory.getDOMCounters');
  await devTools.detach();
  return { heap: usedSize / 2 ** 20, nodes, listeners: jsEventListeners };
}
