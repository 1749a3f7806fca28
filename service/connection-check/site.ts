/*
 * Serves the small page that the application embeds to show the connection check. The page holds
 * only an empty row and a script; the script reads the service's address from `data-api` and fills
 * in the rest.
 */
import { applicationOrigin, clientsHost } from '../http/origins';
import type { Site } from '../http/sites';
import { html } from '../pages/html';
import { assetsPath, page, pageHeaders } from '../pages/page';
import type { State } from '../state';

/** A client of the platform SDK, shown in the settings. Its script fills in the texts, in the application's language. */
export function connectionCheckSite({ origin, outages }: State): Site {
  // The shared policy forbids framing, so that directive is exchanged for one that admits the
  // application, and the script may connect to the service. The replacement needs the exact
  // wording: if the shared policy changes, this does nothing.
  const policy = pageHeaders['Content-Security-Policy'].replace(
    "frame-ancestors 'none'",
    `frame-ancestors ${applicationOrigin}; connect-src ${origin}`,
  );
  const headers = { ...pageHeaders, 'Content-Security-Policy': policy, 'Cache-Control': 'no-store' };
  const body = html`
    <div class="strell-row connection-check" data-api="${origin}">
      <span class="strell-row__text" role="status">
        <b class="strell-truncate"></b>
        <span class="strell-caption strell-truncate"></span>
      </span>
      <button type="button" class="strell-button strell-button_secondary"></button>
    </div>
    <script type="module" src="${assetsPath}/connection-check.js"></script>`;

  return {
    hosts: [clientsHost],
    addRoutes: (app) =>
      app.get('/connection-check', { onRequest: outages.hookFor('api') }, (_request, reply) =>
        reply.headers(headers).send(page('en-US', 'Connection check', body)),
      ),
  };
}
