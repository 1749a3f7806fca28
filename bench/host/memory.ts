/*
 * Compares the memory of the signed-in product with that of a bare browser showing one page. Both
 * figures bring the product into its state and hand it to the same function, which detaches the
 * debugger, lets things settle, measures, and ends the product before the browser starts.
 */
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';
import type { Figure, Workbench } from '../figure';
import { startBareBrowser } from '../shell/bare-browser';
import { fixtureFolder } from '../shell/fixture-application';
import { memory } from './process-tree';
import { startSignedIn } from './product';

const settlingMs = 15_000;

type Started = Awaited<ReturnType<typeof startSignedIn>>;

/** One after the other: browsers that run together share their program's pages, and neither would count whole. */
async function againstBareBrowser(workbench: Workbench, { product }: Started) {
  // A debugger keeps what it has seen.
  await product.detach();
  await delay(settlingMs);
  // The local service is no child of the application here.
  const ours = memory(product.pid);
  // Has to be over before the bare browser starts, for the reason given above. `startSignedIn` has
  // registered the same `end` as a clean-up; that later call finds the exit already settled.
  await product.end();

  const bare = startBareBrowser(workbench, pathToFileURL(join(fixtureFolder, 'index.html')).href);
  workbench.afterwards(bare.end);
  await delay(settlingMs);
  return { ours, reference: memory(bare.pid) };
}

const promise = { against: 'for the bare browser with one page', unit: 'MB' };

export const signedInMemory: Figure = {
  ...promise,
  name: 'Memory, signed in',
  // Quiet machines measure 1.48 to 1.53.
  limit: 1.6,
  measure: async (workbench) => againstBareBrowser(workbench, await startSignedIn(workbench, 'user')),
};

export const agentMemory: Figure = {
  ...promise,
  name: 'Memory with an agent on a call',
  limit: 2,
  // The call is still connected while memory is measured, as nothing here hangs up.
  async measure(workbench) {
    const started = await startSignedIn(workbench, 'agent');
    const { service, host } = started;
    await host.click('.contact-center-tab .tab-selector');
    await host.getByText('Technical support').first().waitFor();
    await service.control('agent-status', { status: 'Available' });
    await service.control('queue-call');
    const bar = host.getByRole('region', { name: 'Contact-center call' });
    await bar.getByRole('button', { name: 'Answer', exact: true }).click();
    // The "Hold" button is the sign that the call was taken; the click on "Answer" alone does not
    // prove it.
    await bar.getByRole('button', { name: 'Hold', exact: true }).waitFor();
    return againstBareBrowser(workbench, started);
  },
};
