import { setTimeout as delay } from 'node:timers/promises';
import { centerOf } from '../../test/support/contact-center';
import { type Figure, sideBySide } from '../figure';
import { startSignedIn } from '../host/product';
import { watchPixel } from '../popup/watch-pixel';

/** For the popup that was hidden last, and the agent's status, to come to rest. */
const restMs = 1000;

/** Both sides begin at the service's control, and end when the X server's screen shows the colour of a call's card. */
export const offerToCard: Figure = {
  name: "A queue's offer to the painted card",
  against: 'for an ordinary call',
  unit: 'ms',
  limit: 1.5,
  async measure(workbench) {
    const { service, host } = await startSignedIn(workbench, 'agent');
    while (!(await centerOf(service)).sessions[0]?.isRegistered) await delay(100);
    const colour = await host.evaluate(() => getComputedStyle(document.body).getPropertyValue('--bg-inverted'));
    const untilColour = await watchPixel(workbench, 1576, 940);

    async function untilPainted(ring: () => Promise<unknown>, hangUp: () => Promise<unknown>): Promise<number> {
      await service.control('agent-status', { status: 'Available' });
      await delay(restMs);
      const startedAt = performance.now();
      const [paintedAt] = await Promise.all([untilColour(colour).then(() => performance.now()), ring()]);
      await delay(restMs);
      await hangUp();
      await delay(restMs);
      return paintedAt - startedAt;
    }

    return sideBySide(9, {
      ours: () =>
        untilPainted(
          () => service.control('queue-call'),
          () => service.control('hang-up'),
        ),
      reference: () =>
        untilPainted(
          () => service.control('call'),
          () => service.control('end-call', { how: 'answered-elsewhere' }),
        ),
    });
  },
};
