import type { RequestListener } from 'node:http';
import { expect } from 'vitest';
import type { Guest } from '#shell';
import type { GuestElement } from '#shell/guest-element';
import type { GuestApi } from './page-fixture/preload-guest';
import { html, serve, usePageStage } from './page-stage';

declare global {
  /** In a guest. */
  const guestApi: GuestApi;
  /** In the embedding page: the latest element, and the events of all, as [name, detail]. */
  var element: GuestElement;
  var events: [name: string, detail: Record<string, unknown> | null][];
  /** In the main process: the latest one. */
  var guest: Guest;
}

const eventNames = [
  ...['will-navigate', 'navigation-started', 'navigation-completed'],
  ...['load-finished', 'load-failed', 'crashed', 'guest-message'],
];

/** A page with a field, at every address for which there is no listener. @returns Its origin. */
export const serveSite = (routes: Record<string, RequestListener> = {}) =>
  serve((request, response) => {
    const route = routes[request.url ?? ''];
    if (route) route(request, response);
    else response.writeHead(200, html).end('<!doctype html><input aria-label="Field" value="in the guest">');
  });

/** For the tests of one file: gives what starts a window whose page may embed any address without "refused" in it. */
export function useGuestStage() {
  const startPage = usePageStage();

  return async () => {
    const stage = await startPage({ window: { page: { guests: true } } });
    const { main, inPage } = stage;
    await main(({ page, app }) => {
      page.on('will-attach-webview', (event, settings, { src }) => {
        settings.bridgeScript = `${app.folder('application')}/preload-guest.js`;
        if (src.includes('refused')) event.preventDefault();
      });
      page.on('did-attach-webview', (_event, attached) => (globalThis.guest = attached));
    });

    const allEvents = () => inPage(() => events);
    const detailsOf = (wanted: string) =>
      inPage((wanted) => events.filter(([name]) => name === wanted).map(([, detail]) => detail), wanted);
    const add = (src: string, attributes: Record<string, string> = {}) =>
      inPage(
        (all, names) => {
          const heard: typeof events = [];
          globalThis.events = heard;
          globalThis.element = document.createElement('shell-guest');
          for (const [name, value] of Object.entries(all)) element.setAttribute(name, value);
          for (const name of names)
            element.addEventListener(name, (e) => heard.push([name, (e as CustomEvent).detail]));
          document.body.append(element);
        },
        { src, style: 'width: 400px; height: 300px', ...attributes },
        eventNames,
      );

    return {
      ...stage,
      allEvents,
      detailsOf,
      add,
      /** Adds a guest and waits until it has loaded. */
      async embed(src: string, attributes?: Record<string, string>) {
        await add(src, attributes);
        await expect.poll(allEvents).toContainEqual(['load-finished', null]);
      },
      /** Runs a function among the latest guest's own scripts, as text. */
      inGuest: <Result, Values extends unknown[]>(script: (...values: Values) => Result, ...values: Values) =>
        main((_stage, text) => guest.run(text), `(${script})(...${JSON.stringify(values)})`) as Promise<
          Awaited<Result>
        >,
    };
  };
}
