/*
 * Measures what one changed queue costs the agent's dashboard, in thread time and in rows rendered
 * again. `openDashboard` returns an `update` that changes the count of waiting customers and waits
 * for its paint. Both figures first call it once to bring in the wanted number of queues, and
 * measure only what later updates do.
 */
import { type Figure, type Measurement, sideBySide, type Workbench } from '../figure';
import { startSignedIn } from '../host/product';
import { threadClock } from '../host/thread-time';

const rows = '#queue-list [data-qa="row"]';
const updatesPerTurn = 10;

async function openDashboard(workbench: Workbench) {
  const { service, host } = await startSignedIn(workbench, 'agent');
  await host.click('.contact-center-tab .tab-selector');
  let waiting = 0;

  return {
    host,
    /** Changes the first queue, and waits until the page has painted that. */
    async update(count: number) {
      // Runs from 1 to 9 and then back to 1, so two updates in a row always differ and the wait
      // can't end on the old value.
      waiting = (waiting % 9) + 1;
      await service.control('queues', { count, waiting });
      // Looks every 50 ms; a cell that isn't there yet counts as not changed.
      await host.evaluate(`new Promise(function look(resolve) {
        const shown = document.querySelector('${rows} [data-qa-table-cell="interactions"]')?.textContent;
        if (shown === '${waiting}') requestAnimationFrame(() => setTimeout(resolve));
        else setTimeout(look, 50, resolve);
      })`);
    },
    busyMs: await threadClock(host),
  };
}

export const queueUpdateTime: Figure = {
  name: 'A queue update with 1,000 queues',
  against: 'with 50',
  unit: 'ms',
  limit: 20,
  async measure(workbench) {
    const { update, busyMs } = await openDashboard(workbench);
    const timeWith = (count: number) => async () => {
      // Untimed, as it may replace the whole list when the other side used another number of
      // queues.
      await update(count);
      const before = await busyMs();
      for (let turn = 0; turn < updatesPerTurn; turn++) await update(count);
      return ((await busyMs()) - before) / updatesPerTurn;
    };
    return sideBySide(3, { ours: timeWith(1000), reference: timeWith(50) });
  },
};

// React hangs the props of its latest render on each element.
const readRows = `[...document.querySelectorAll('${rows}')].map((row) => ({
  text: row.textContent,
  props: Object.entries(row).find(([key]) => key.startsWith('__reactProps'))[1],
}))`;

export const queueUpdateRows: Figure = {
  name: 'Rows that a queue update renders, of 1,000',
  against: 'that changed',
  unit: 'rows',
  limit: 1,
  async measure(workbench) {
    const { host, update } = await openDashboard(workbench);
    await update(1000);
    // The rows stay in the page, where their props keep their identity; `void` keeps them from
    // being sent back.
    await host.evaluate(`void (window.rowsBefore = ${readRows})`);
    await update(1000);
    // Props are compared by identity, as a new render brings a new object even for equal contents,
    // while texts are compared by value. Rows are paired by position, so both updates must list
    // the same queues in the same order.
    return host.evaluate<Measurement>(`{
      const differing = (member) => ${readRows}.filter((row, index) => row[member] !== rowsBefore[index][member]);
      ({ ours: differing('props').length, reference: differing('text').length });
    }`);
  },
};
