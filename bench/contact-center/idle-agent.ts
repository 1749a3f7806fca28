import { setTimeout as delay } from 'node:timers/promises';
import type { Figure, Workbench } from '../figure';
import { processorTime } from '../host/process-tree';
import { startSignedIn } from '../host/product';
import { startBareBrowser } from '../shell/bare-browser';

/** The browser tidies up the memory of the sign-in until half a minute later. */
const settlingMs = 45_000;
/** A multiple of the host's own intervals. */
const watchedMs = 30_000;

/** With the dashboard shown, and the timer of the first status running. */
async function startIdleAgent(workbench: Workbench) {
  const started = await startSignedIn(workbench, 'agent');
  await started.host.click('.contact-center-tab .tab-selector');
  await started.host.getByText('Technical support').first().waitFor();
  await delay(settlingMs);
  return started;
}

const clockPage =
  'data:text/html,<p></p><script>setInterval(() => (document.querySelector("p").textContent = new Date()), 1000)</script>';

export const idleAgentProcessorTime: Figure = {
  name: 'Processor time of an idle agent',
  against: 'for a page with a ticking clock',
  unit: 'ms a second',
  // Quiet machines measure 3.0 to 3.5. No single cause stands out: without the status timer it is a fifth less.
  limit: 3.7,
  async measure(workbench) {
    const bare = startBareBrowser(workbench, clockPage);
    workbench.afterwards(bare.end);
    const { product } = await startIdleAgent(workbench);
    // A debugger gets a copy of every message and request of the page.
    await product.detach();
    const used = () => [processorTime(product.pid), processorTime(bare.pid)] as const;
    const [oursBefore, bareBefore] = used();
    await delay(watchedMs);
    const [ours, reference] = used();
    return { ours: (ours - oursBefore) / (watchedMs / 1000), reference: (reference - bareBefore) / (watchedMs / 1000) };
  },
};
