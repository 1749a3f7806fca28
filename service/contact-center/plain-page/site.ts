/*
 * Serves the agent application on a host of its own, with the portal where its agents sign in. A
 * GET of a road shows the sign-in form; a POST for an account that is an agent issues a code in
 * the `Portal` and redirects to the landing of that road, which carries the code back into the
 * application. Other GET paths get one and the same HTML page, whose data attributes tell the
 * scripts where the client proxy listens.
 */
import { createReadStream, readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { version } from '../../../package.json';
import type { Site } from '../../http/sites';
import { html } from '../../pages/html';
import { page, pageHeaders } from '../../pages/page';
import { accountOf, signInPage } from '../../provider/sign-in-page';
import { chooseLanguage } from '../../provider/texts';
import type { State } from '../../state';
import { podId } from '../center/settings';
import { agentPageHost, portalPath, type SignInRoad, signInRoads } from './portal';
import { newMessageTone } from './tone';

const scriptsPath = '/scripts';

/** Where the portal sends an agent who has signed in. */
const landings: Record<SignInRoad, (code: string, state: string) => string> = {
  // The state travels back with the code because `Portal.complete` compares it with the one kept
  // under the browser's cookie.
  sts: (code, state) => `/auth/sts?${new URLSearchParams({ code, state })}`,
  sso: (code) => `/sso?code=${code}&podId=${podId}`,
  ucode: (code) => `/auth/ucode?uCode=${code}&usePopProxy=true&podId=${podId}`,
};

function addPortalRoutes(app: FastifyInstance, { accounts, contactCenter: { center, portal } }: State): void {
  // Fastify by itself reads only JSON and plain text. This leaves a posted form as text, which the
  // handler gives to `URLSearchParams`.
  app.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    async (_: unknown, text: string) => text,
  );
  for (const road of signInRoads) {
    app.route<{ Querystring: { culture?: string; state?: string }; Body: string }>({
      method: ['GET', 'POST'],
      url: `${portalPath}/${road}`,
      handler({ method, query, headers, body }, reply) {
        const language = chooseLanguage(query.culture, headers);
        if (method !== 'POST') return reply.headers(pageHeaders).send(signInPage(language));
        const form = new URLSearchParams(body);
        const account = accountOf(form);
        // An unknown login and an account without an agent both end in `undefined`, and so both
        // get the form again.
        const agent = account && center.agentOf(accounts[account].contact.id);
        if (!agent) return reply.headers(pageHeaders).send(signInPage(language, form.get('login') ?? ''));
        // Status 303 makes the browser fetch the landing with GET after its POST. The state is
        // stored with the code, and `redeem` wants the same one.
        return reply.redirect(landings[road](portal.issueCode(road, agent, query.state), query.state ?? ''), 303);
      },
    });
  }
}

/** The agent application outside the desktop, and the portal at which its agents sign in. */
export const agentPageSite = (state: State): Site => ({
  hosts: [agentPageHost],
  addRoutes(app) {
    const { host, hostname, port } = new URL(state.origin);
    // The proxy and the hubs answer on the service's host, not on the page's. `'self'` does not
    // cover them, so `connect-src` names that host for HTTP and for WebSocket.
    const policy = [
      "default-src 'self'",
      "style-src 'self' 'unsafe-inline'",
      "img-src 'self' data: blob: https:",
      `connect-src 'self' http://${host} ws://${host}`,
      "base-uri 'self'",
      "frame-ancestors 'none'",
    ];
    const headers = { ...pageHeaders, 'Content-Security-Policy': policy.join('; ') };
    const body = html`<div id="sign-in"></div>
      <div
        id="agent"
        data-version="${version}"
        data-client-proxy-url="http://${hostname}"
        data-client-proxy-port="${port}"
        hidden
      ></div>
      <div id="toasts"></div>
      <script type="module" src="${scriptsPath}/main.js"></script>`;

    const scripts = join(import.meta.dirname, 'agent-page');
    // Only a name found in the folder's listing is opened. One with path parts, such as
    // `../site.ts`, matches no entry and is not found.
    app.get<{ Params: { name: string } }>(`${scriptsPath}/:name`, ({ params: { name } }, reply) =>
      readdirSync(scripts).includes(name)
        ? reply.type('text/javascript; charset=utf-8').send(createReadStream(join(scripts, name)))
        : reply.callNotFound(),
    );
    app.get('/sounds/new-message.wav', (_request, reply) => reply.type('audio/wav').send(newMessageTone()));
    // `url` includes the query, so `/sts?state=ab` leads to `/auth/sts?state=ab`.
    app.get('/sts', ({ url }, reply) => reply.redirect(`/auth${url}`));
    addPortalRoutes(app, state);
    // Fastify prefers a more exact route to the wildcard, so the scripts, the sound and the portal
    // keep their own answers.
    app.get('/*', (_request, reply) =>
      reply.headers(headers).send(page('en', 'Contact center', body, 'agent-page.css', html`<base href="/">`)),
    );
  },
});
