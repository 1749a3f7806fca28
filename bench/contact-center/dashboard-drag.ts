/*
 * Measures the frames of a widget being dragged on a full dashboard, once while metrics keep
 * changing and once without. The dashboard is stored through the service before its link is
 * clicked, so that the page opens with all 25 widgets. Each turn rests, drags the first widget for
 * three seconds while the page notes its frame times, and gives the median gap. Both sides use the
 * same page and the same drag; only the timer that changes metrics differs.
 */
import type { Page } from 'playwright-core';
import { type DashboardWidget, dashboardPaths } from '#shared/contact-center/dashboard';
import type { LocalService } from '../../test/support/service';
import { type Figure, median, sideBySide } from '../figure';
import { startSignedIn } from '../host/product';

const sources = ['serviceLevel', 'abandonRate', 'answeredCalls', 'waitingCalls', 'abandonCalls'] as const;

/** Five of each source, each with a filter of its own: a changed source is five announcements. */
const widgets = sources.flatMap((type, row) =>
  Array.from({ length: 5 }, (_, copy): DashboardWidget => {
    // Source 1, copy 2 gives place 11, which lands at x 3, y 2 in a grid four wide. Places run
    // from 0 to 24 without repeats, so they also serve as ids and filter values.
    const place = copy * 5 + row;
    const filters = [{ type: 'IN', entityName: 'Queue', value: [`${place}`] }];
    return {
      id: `${place}`,
      title: type,
      version: 1,
      type: row < 3 ? 'gauge' : 'numeric',
      gridPos: { x: place % 4, y: Math.floor(place / 4), w: 1, h: 1 },
      metric: { dataSource: { type, version: 1 }, filters, period: { period: 'Today' } },
    };
  }),
);

async function storeDashboard(service: LocalService): Promise<void> {
  // The first session's id is the bearer token below, so an agent must have signed in before this
  // runs.
  const [session] = JSON.parse((await service.control('center')).message).sessions;
  await fetch(`${service.nodeOrigin}/monitoring${dashboardPaths.dashboards}`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${session.id}`, 'Content-Type': 'application/json' },
    body: JSON.stringify({
      metadata: { title: 'Full' },
      payload: { schemaVersion: '1', data: JSON.stringify({ widgets }) },
    }),
  });
}

function recordFrames(milliseconds: number): Promise<number[]> {
  return new Promise((resolve) => {
    // Holds the start times of frames; the result is the gaps between them. Times 0, 16 and 33
    // give 16 and 17, as dropping the first time lines each later one up with its predecessor.
    const times: number[] = [];
    const note = (time: number) => {
      times.push(time);
      if (time - (times[0] ?? 0) < milliseconds) requestAnimationFrame(note);
      else resolve(times.slice(1).map((later, index) => later - (times[index] ?? 0)));
    };
    requestAnimationFrame(note);
  });
}

async function medianFrameOfDrag(host: Page): Promise<number> {
  const handle = host.locator('[gs-id="0"] .drag-drop-handle');
  await handle.hover();
  const { x = 0, y = 0 } = (await handle.boundingBox()) ?? {};
  await host.mouse.down();
  // Small steps first, so that the page takes the press for a drag; the recording starts only once
  // the dragged element is there.
  await host.mouse.move(x + 30, y + 30, { steps: 3 });
  await host.waitForSelector('.ui-draggable-dragging');
  // Left running while the mouse moves below, and awaited only after the button is released.
  const recording = host.evaluate(recordFrames, 3000);
  // The pointer swings 40 pixels to either side, so there is movement for the whole recording.
  for (const end = Date.now() + 3000; Date.now() < end; ) {
    await host.mouse.move(x + 40 * Math.sin(Date.now() / 200), y + 40);
  }
  await host.mouse.up();
  return median(await recording);
}

export const dashboardDrag: Figure = {
  name: 'Dashboard: median frame of a drag among 25 widgets, with 20 announcements a second',
  against: 'without announcements',
  unit: 'ms',
  limit: 1.5,
  async measure(workbench) {
    const { service, host } = await startSignedIn(workbench, 'supervisor');
    await host.click('.contact-center-tab .tab-selector');
    const link = host.getByRole('link', { name: 'Dashboard' });
    await link.waitFor();
    await storeDashboard(service);
    await link.click();
    await host.waitForSelector('app-gauge svg');

    let changes = 0;
    // Four changes a second, each to a source that five widgets show, make the 20 announcements. A
    // source returns after five changes, when its value has moved by 5 modulo 97, so it never gets
    // the same value twice running.
    const change = () => service.control('metric', { type: sources[++changes % 5], value: `${changes % 97}` });
    const settled = () => host.waitForTimeout(1500).then(() => medianFrameOfDrag(host));
    return sideBySide(3, {
      ours() {
        const announcing = setInterval(change, 250);
        // Stops the timer even when the drag fails, so that no announcements run on into the
        // reference.
        return settled().finally(() => clearInterval(announcing));
      },
      reference: settled,
    });
  },
};
