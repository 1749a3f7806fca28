/*
 * Compares a long list of destinations with a short one, for scrolling and for searching. Each
 * timer signs in with a directory of the wanted size, opens the picker and returns a function that
 * measures one turn. Scrolling is counted in time that the page's thread was busy, searching in
 * elapsed time inside the page. A search turn has to clear its matches before the next one can
 * begin.
 */
import { type Figure, sideBySide, type Workbench } from '../figure';
import { startSignedIn } from '../host/product';

const list = '#destination-section';
const searchBox = '#destination-search-input';
const typingPauseMs = 500;
const framesPerTurn = 60;

async function openPicker(workbench: Workbench, count: number) {
  const { host } = await startSignedIn(workbench, 'agent', (service) => service.control('directory', { count }));
  await host.click('.contact-center-tab .tab-selector');
  await host.click('[data-qa="dial-out-button"]');
  // The size that the rows declare, which doesn't depend on how many of them are in the document.
  const rows = await host.locator(`${list} [role="option"]`).first().getAttribute('aria-setsize');
  // A missing attribute becomes 0 here, so it fails too instead of measuring a short list.
  if (Number(rows) < count) throw new Error(`The list has ${rows} of ${count} destinations.`);
  return host;
}

/** The time of the page's thread for a frame that scrolls a row and a half: scripts, styles, layout and painting. */
async function frameTimer(workbench: Workbench, count: number) {
  const host = await openPicker(workbench, count);
  const devTools = await host.context().newCDPSession(host);
  // Counts the thread's own running time, so waiting for the next frame adds nothing.
  await devTools.send('Performance.enable', { timeDomain: 'threadTicks' });
  async function busyMs() {
    const { metrics } = await devTools.send('Performance.getMetrics');
    // The metric is in seconds. Should it be absent, the result is not a number rather than a
    // false zero.
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN) * 1000;
  }
  return async () => {
    const before = await busyMs();
    // The run is centred to stay clear of both ends: with a height of 100,000 pixels it starts at
    // (100,000 - 5,760) / 2 = 47,120.
    await host.evaluate(`(async () => {
      const scrolling = document.querySelector('${list}').parentElement;
      const start = (scrolling.scrollHeight - ${framesPerTurn} * 96) / 2;
      for (let frame = 0; frame < ${framesPerTurn}; frame++) {
        scrolling.scrollTop = start + frame * 96;
        await new Promise(requestAnimationFrame);
      }
    })()`);
    return ((await busyMs()) - before) / framesPerTurn;
  };
}

/** Types a name and a job title, and gives the time from the end of the pause to the frame with the matches. */
async function searchTimer(workbench: Workbench, count: number) {
  const host = await openPicker(workbench, count);
  const marks = `${list} [data-qa="destination-info-highlighted"]`;
  return async () => {
    // `void` keeps this call from waiting for the promise, which can't resolve before the text is
    // typed below. The listener on the window captures the event, so its timer is set ahead of one
    // set further down. The observer looks for the highlighted matches and reports after the frame
    // that follows.
    await host.evaluate(`void (window.searched = new Promise((resolve) => {
      let pauseEnd;
      // Set just before the search box's own timer, so it runs out just before it.
      addEventListener('input', () => setTimeout(() => (pauseEnd = performance.now()), ${typingPauseMs}), { capture: true, once: true });
      new MutationObserver((_changes, observer) => {
        if (!document.querySelector('${marks}')) return;
        observer.disconnect();
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - pauseEnd)));
      }).observe(document.querySelector('${list}'), { subtree: true, childList: true, attributes: true });
    }))`);
    await host.fill(searchBox, 'ha engineer');
    const ms = await host.evaluate<number>('searched');
    await host.fill(searchBox, '');
    // Marks left over would let the next turn's observer finish at its first change, before the
    // new search.
    await host.locator(marks).first().waitFor({ state: 'detached' });
    return ms;
  };
}

/**
 * Both pickers are opened before the first turn, so the sign-ins are not in the times.
 */
const against100 = (timerOf: typeof searchTimer) => async (workbench: Workbench) =>
  sideBySide(5, { ours: await timerOf(workbench, 10_000), reference: await timerOf(workbench, 100) });

export const destinationScrolling: Figure = {
  name: 'A frame while 10,000 destinations scroll',
  against: 'with 100',
  unit: 'ms',
  limit: 1.5,
  measure: against100(frameTimer),
};

export const destinationSearch: Figure = {
  name: 'A search in 10,000 destinations',
  against: 'in 100',
  unit: 'ms',
  limit: 5,
  measure: against100(searchTimer),
};
