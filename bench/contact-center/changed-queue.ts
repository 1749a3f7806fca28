/*
 * Times how long a page takes to show a changed customer count, from the arrival of the socket
 * message to just after the frame that shows it. The socket watcher goes in after the sign-in but
 * before the Queues link is clicked, since only sockets made after the swap leave marks. Each
 * change is then sent by the service while `timeToShow` is already polling inside the page.
 */
import type { Page } from 'playwright-core';
import { type Figure, sideBySide } from '../figure';
import { startSignedIn } from '../host/product';

/** Notes when each message of a socket arrives, before the page's own listeners hear it. */
function watchSockets(): void {
  window.WebSocket = class extends WebSocket {
    constructor(url: string | URL, protocols?: string | string[]) {
      super(url, protocols);
      // Added in the constructor, so it runs before any message listener that the page can add to
      // the finished socket.
      this.addEventListener('message', ({ data }) => String(data).includes('isWhole') && performance.mark('queues'));
    }
  };
}

/** From the hub's message to the end of the frame that shows the count. */
const timeToShow = (host: Page, waiting: number) =>
  host.evaluate(
    (count) =>
      new Promise<number>((resolve) => {
        const cell = document.querySelector('[autotest-selector="customers-waiting"]');
        // The newest mark counts, as earlier messages have left marks of the same name.
        const report = () =>
          resolve(performance.now() - (performance.getEntriesByName('queues').at(-1)?.startTime ?? 0));
        // A frame callback runs before its frame is painted, so the report waits for a timer after
        // it.
        const watch = () =>
          cell?.ariaLabel === `Waiting: ${count}` ? setTimeout(report) : requestAnimationFrame(watch);
        requestAnimationFrame(watch);
      }),
    waiting,
  );

export const changedQueue: Figure = {
  name: 'Queue statistics: showing one changed queue among 1,000',
  against: 'among 50',
  unit: 'ms',
  limit: 3,
  async measure(workbench) {
    const { service, host } = await startSignedIn(workbench, 'supervisor');
    await host.click('.contact-center-tab .tab-selector');
    await host.evaluate(watchSockets);
    await host.getByRole('link', { name: 'Queues' }).click();

    const among = (count: number) => async () => {
      // One more queue has no agents.
      await service.control('queues', { count: count - 1, waiting: 1 });
      await host.getByText(`Total (${count})`).waitFor();
      await host.waitForTimeout(1500);
      const changes = 5;
      let total = 0;
      // The setup left 1 waiting, so starting at 2 makes every step a real change.
      for (let waiting = 2; waiting < 2 + changes; waiting++) {
        // Not awaited yet: the polling has to be under way before the service sends the change.
        const shown = timeToShow(host, waiting);
        await host.waitForTimeout(200);
        await service.control('queues', { count: count - 1, waiting });
        total += await shown;
      }
      return total / changes;
    };
    return sideBySide(5, { ours: among(1000), reference: among(50) });
  },
};
