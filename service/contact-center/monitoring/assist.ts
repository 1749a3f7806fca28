/*
 * Serves the page that shows a supervisor one running call, and the data behind it. The page is
 * the same for everyone and needs no token, while the data route checks the supervisor's token and
 * permission on every request. The script in the page polls that route and puts each field of the
 * answer into the element with the same id.
 */
import type { FastifyInstance } from 'fastify';
import { bearerOf } from '../../http/bearer';
import { Refusal } from '../../http/refusal';
import { html } from '../../pages/html';
import { assetsPath, page, pageHeaders } from '../../pages/page';
import type { State } from '../../state';
import type { Interaction } from '../center/interaction';
import { activeCalls, callThresholdMs, holdThresholdMs } from './queue-records';
import { monitoringPath } from './supervisors';

export const assistPath = `${monitoringPath}/assist`;

/**
 * The id must equal a key that the script writes: `waited` and `duration` are made there from
 * `waitedSeconds` and `seconds`.
 */
const fact = (label: string, id: string) => html`<dt>${label}</dt><dd id="${id}"></dd>`;

const assistPage = page(
  'en',
  'Supervisor assist',
  html`<main class="assist">
    <p class="strell-banner strell-banner_neutral" id="notice" role="status">Loading the call…</p>
    <section class="card" id="call" hidden>
      <h1 id="customer"></h1>
      <p class="strell-muted" id="number"></p>
      <dl>${[fact('Agent', 'agent'), fact('Queue', 'queue'), fact('Waited', 'waited'), fact('Duration', 'duration')]}</dl>
      <p class="strell-banner" id="advice"></p>
    </section>
  </main>
  <script type="module" src="${assetsPath}/assist-script.js"></script>`,
);

/**
 * The first reason that applies wins: a long hold, then a long call, then a long wait before the
 * answer. With 20 seconds allowed, a caller answered after 25 gives 25,000 > 20,000 and the third
 * advice. A call without a queue skips that check.
 */
function adviceOn({ heldAt, answeredAt = Date.now(), queuedAt, queue }: Interaction): string {
  if (heldAt && Date.now() - heldAt > holdThresholdMs) return 'The caller has been on hold for long. Offer your help.';
  if (Date.now() - answeredAt > callThresholdMs) return 'This call takes longer than usual. Offer your help.';
  const hasWaitedLong = queue && answeredAt - queuedAt > queue.secondsAllowed * 1000;
  return hasWaitedLong ? 'The caller has waited too long, and may be upset.' : 'Nothing in this call needs you.';
}

/** The page holds no data: it asks for them with the token that the application hands it. */
export function addAssistRoutes(app: FastifyInstance, { contactCenter, outages }: State): void {
  const { center, monitoring } = contactCenter;
  const onRequest = outages.hookFor('assist');

  app.get(assistPath, { onRequest }, (_request, reply) => reply.headers(pageHeaders).send(assistPage));
  app.get<{ Params: { id: string } }>(`${assistPath}/calls/:id`, { onRequest }, ({ headers, params }) => {
    monitoring.supervisors.authorizeDelegate(bearerOf(headers.authorization));
    // Asked on each poll, so a permission that is taken away stops an open page at its next
    // request.
    monitoring.supervisors.require('queueInteractions');
    const call = activeCalls(center).find(({ id }) => id === params.id);
    // An unknown id and a call that nobody has answered yet get the same 404; below, `answeredAt`
    // is certain to be set.
    if (!call?.answeredAt) throw new Refusal(404, 'This call has ended.');
    return {
      customer: call.customer.displayName,
      number: call.customer.phoneNumber,
      agent: call.agent?.person.displayName,
      queue: call.queue?.name,
      waitedSeconds: (call.answeredAt - call.queuedAt) / 1000,
      seconds: (Date.now() - call.answeredAt) / 1000,
      advice: adviceOn(call),
    };
  });
}
