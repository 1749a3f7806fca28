/*
 * Measures two costs of a large e-mail: painting it, and typing a reply above its quote. The agent
 * signs in, becomes available and is sent a generated newsletter, and the measuring starts once
 * its body is in the page. The clocks run inside the page, so the trips between the test and the
 * browser stay out of the results. The references are the same markup in an empty frame, and an
 * empty draft.
 */
import type { Page } from 'playwright-core';
import { type Figure, sideBySide, type Workbench } from '../figure';
import { startSignedIn } from '../host/product';
import { newsletter } from './newsletter';

const body = newsletter(200_000);
const shownBody = '#email-readonly-body table';
const keysPerTurn = 10;

/**
 * Source text, to be put into the page scripts below. The timer set in a frame callback runs after
 * that frame has been painted.
 */
const nextPaint = 'new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))';

async function openDashboard(workbench: Workbench) {
  const started = await startSignedIn(workbench, 'agent');
  await started.host.click('.contact-center-tab .tab-selector');
  await started.host.waitForSelector('[data-qa="new-email-button"]');
  return started;
}

async function openNewsletter(workbench: Workbench): Promise<Page> {
  const { service, host } = await openDashboard(workbench);
  await service.control('agent-status', { status: 'Available' });
  await service.control('queue-email', { body });
  await host.waitForSelector(shownBody);
  return host;
}

export const newsletterPaint: Figure = {
  name: 'Painting an e-mail newsletter of 200 kB',
  against: 'in a bare page',
  unit: 'ms',
  limit: 10,
  async measure(workbench) {
    const host = await openNewsletter(workbench);
    async function ours() {
      // Each turn goes to the dashboard before the clock starts, so only the way back to the
      // e-mail is timed.
      await host.click('#monitoring-tab');
      await host.waitForSelector('#dashboard');
      // Click and polling are in one script; the loop yields through a timer so that the page can
      // work in between.
      return host.evaluate<number>(`(async () => {
        const start = performance.now();
        document.querySelector('#email-view-tab').click();
        while (!document.querySelector('${shownBody}')) await new Promise((resolve) => setTimeout(resolve));
        await ${nextPaint};
        return performance.now() - start;
      })()`);
    }
    const reference = () =>
      host.evaluate<number>(`(async () => {
        const frame = document.body.appendChild(document.createElement('iframe'));
        frame.style.cssText = 'position: fixed; inset: 0; z-index: 9999; width: 100%; height: 100%; background: white';
        await ${nextPaint};
        const start = performance.now();
        frame.contentDocument.body.innerHTML = ${JSON.stringify(body)};
        await ${nextPaint};
        const time = performance.now() - start;
        frame.remove();
        return time;
      })()`);
    return sideBySide(7, { ours, reference });
  },
};

/** Opens a draft, and gives the mean time from a key to its paint there. */
async function typingAfter(host: Page, button: string) {
  await host.click(`[data-qa="${button}"]`);
  await host.focus('#email-writable-body [role="textbox"]');
  // Each key replaces `keyToPaint` with a promise that waits for the input event and then for a
  // paint. It listens in the capture phase, so the input listener is in place before the key
  // changes the text. The event's time stamp and `performance.now` share one origin and can be
  // subtracted.
  await host.evaluate(`addEventListener('keydown', ({ timeStamp }) => {
    window.keyToPaint = new Promise((typed) => addEventListener('input', typed, { once: true }))
      .then(() => ${nextPaint})
      .then(() => performance.now() - timeStamp);
  }, true)`);
  return async () => {
    let sum = 0;
    for (let key = 0; key < keysPerTurn; key++) {
      await host.keyboard.press('a');
      // Waiting here keeps the keys apart: the next is pressed only after this one's paint.
      sum += await host.evaluate<number>('keyToPaint');
    }
    return sum / keysPerTurn;
  };
}

export const keyAboveQuote: Figure = {
  name: 'From a key to its paint, in an e-mail above a quote of 200 kB',
  against: 'in an empty draft',
  unit: 'ms',
  limit: 3,
  async measure(workbench) {
    // Both drafts are opened here, outside the turns, so a turn holds nothing but keys.
    const ours = await typingAfter(await openNewsletter(workbench), 'email-go-to-reply-button');
    const reference = await typingAfter((await openDashboard(workbench)).host, 'new-email-button');
    return sideBySide(7, { ours, reference });
  },
};
