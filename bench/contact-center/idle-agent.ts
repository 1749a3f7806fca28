import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import type { Figure, Workbench } from '../figure';
import { processorTime } from '../host/process-tree';
import { startSignedIn } from '../host/product';

const settlingMs = 15_000;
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

/** Each task of Angular's zone ends in a change detection. */
function countAngularTasks(host: Page): Promise<number> {
  return host.evaluate(`new Promise((resolve) => {
    let count = 0;
    const { runTask } = Zone.prototype;
    Zone.prototype.runTask = function (...args) {
      if (this.name === 'angular') count++;
      return runTask.apply(this, args);
    };
    setTimeout(() => resolve(count), ${watchedMs});
  })`);
}

export const idleAgentChangeDetections: Figure = {
  name: 'Change detections that an idle agent adds to those of a user',
  against: "of the agent's timer",
  unit: 'ticks',
  limit: 0,
  async measure(workbench) {
    const user = await startSignedIn(workbench, 'user');
    const agent = await startIdleAgent(workbench);
    const [ofUser, ofAgent] = await Promise.all([countAngularTasks(user.host), countAngularTasks(agent.host)]);
    return { ours: Math.max(0, ofAgent - ofUser), reference: watchedMs / 1000 };
  },
};

export const idleAgentProcessorTime: Figure = {
  name: 'Processor time of an idle agent',
  against: 'on the clock',
  unit: 'ms',
  limit: 0.02,
  async measure(workbench) {
    const { product } = await startIdleAgent(workbench);
    // A debugger gets a copy of every message and request of the page.
    await product.detach();
    const before = processorTime(product.pid);
    await delay(watchedMs);
    return { ours: processorTime(product.pid) - before, reference: watchedMs };
  },
};
