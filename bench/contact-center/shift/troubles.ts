/*
 * Provides the disturbances of a shift: cut or restarted hubs, a failing proxy, and visits to
 * other areas. An outage is switched on through the service's controls, kept until the application
 * has run into it or the interaction is over, and then switched off. The watching for that moment
 * begins before the outage does, so that the first sign of it is not missed.
 */
import type { Page, Request } from 'playwright-core';
import { proxyPrefix } from '#shared/contact-center/proxy';
import type { Area, Desk } from './desk';

/** What disturbs an agent. It lasts until the application has met it, or the interaction is over. */
export interface Trouble {
  label: string;
  /** The agent does it. */
  isOwn?: boolean;
  /**
   * Has to settle soon after `isOver` does, because the shift waits for it before the next
   * interaction.
   */
  strike(desk: Desk, isOver: Promise<unknown>): Promise<void>;
}

const cutHubs = (label: string, isMet: (host: Page) => Promise<unknown>): Trouble => ({
  label,
  async strike({ host, service }, isOver) {
    const isRefused = isMet(host);
    await service.control('outage', { area: 'hubs', kind: 'down' });
    await Promise.race([isRefused, isOver]);
    await service.control('outage', { area: 'hubs', kind: 'off' });
  },
});

const shortCut = cutHubs(
  'a short cut of the hubs',
  (host) => new Promise((resolve) => host.once('websocket', resolve)),
);

/** The application has given its connection up, and tries to open another. */
const longCut = cutHubs('a long cut of the hubs', async (host) => {
  // A hub connection is opened with a request to `/negotiate`. Two of these must fail before the
  // cut counts as met. The wait has no timeout of its own; the end of the interaction bounds the
  // strike instead.
  const isStart = (request: Request) => request.url().includes('/negotiate');
  for (let attempt = 0; attempt < 2; attempt++)
    await host.waitForEvent('requestfailed', { predicate: isStart, timeout: 0 }).catch(() => {});
});

const restartedHubs: Trouble = {
  label: 'restarted hubs',
  async strike({ service }) {
    await service.control('restart-hubs');
  },
};

const failProxy = (kind: 'down' | '500', requests: number): Trouble => ({
  label: `proxy ${kind} for ${requests}`,
  async strike({ host, service }, isOver) {
    let count = 0;
    const areRefused = new Promise<void>((resolve) => {
      const onRequest = (request: Request) => {
        // Requests to other paths leave the count alone, because `||` stops before `++count`. With
        // `requests` at 4, three proxied requests return here and the fourth goes on to be
        // awaited.
        if (!new URL(request.url()).pathname.startsWith(proxyPrefix) || ++count < requests) return;
        host.off('request', onRequest);
        request.response().then(
          () => resolve(),
          () => resolve(),
        );
      };
      host.on('request', onRequest);
      // If the interaction ends before enough requests came, the listener would otherwise stay on
      // the page for the rest of the shift.
      void isOver.then(() => host.off('request', onRequest));
    });
    await service.control('outage', { area: 'proxy', kind });
    await Promise.race([areRefused, isOver]);
    await service.control('outage', { area: 'proxy', kind: 'off' });
  },
});

const visit = (area: Area): Trouble => ({
  label: `visit ${area}`,
  isOwn: true,
  async strike(desk) {
    // Leads back to the contact center, where the interrupted steps expect to go on.
    await desk.open(area);
    await desk.open('contact-center');
  },
});

/** Of every 30 interactions, that many are disturbed. */
export const troubles: readonly Trouble[] = [
  shortCut,
  longCut,
  restartedHubs,
  failProxy('500', 1),
  failProxy('500', 4),
  failProxy('down', 2),
  visit('chat'),
  visit('contacts'),
  visit('calls'),
];
