/*
 * Serves a sample call transcript that grows while it is watched. The page at /tr loads a script
 * that polls the lines route, and that route works out from the time since the call's first
 * request how much of the fixed conversation has been spoken. The one state kept is the map of
 * these first times, so a restart begins the conversations anew.
 */
import type { FastifyInstance } from 'fastify';
import { scopes } from '#shared/service-api/scopes';
import { authorize } from '../api/authorize';
import { html } from '../pages/html';
import { assetsPath, page, pageHeaders } from '../pages/page';
import type { LazyProvider } from '../provider/provider';

const secondsPerLine = 3;

/** Agent and caller take turns. */
const conversation = [
  'Good morning, how can I help you?',
  'Hello. I was charged twice for last month.',
  'I am sorry about that. Could you give me the invoice number?',
  'It is 4821.',
  'Thank you. I see both payments, and I have refunded the second.',
  'That was quick. Thank you very much!',
];

const transcriptPage = page(
  'en',
  'Call transcriptions',
  html`<main class="transcript">
    <header><h1>Transcript</h1><span class="strell-badge" id="status" role="status"></span></header>
    <p class="strell-caption">The local service carries no voice, so this is a sample conversation.</p>
    <p class="strell-banner strell-banner_warning" id="failure" role="alert" hidden></p>
    <div id="lines" role="log" aria-label="Conversation" tabindex="0"></div>
  </main>
  <script type="module" src="${assetsPath}/transcript-script.js"></script>`,
  'meetings.css',
);

export function addTranscriptRoutes(app: FastifyInstance, provider: LazyProvider): void {
  /** A call's conversation begins when it is first asked for. */
  const beginnings = new Map<string, number>();

  // The page holds no lines itself and is sent without a token; the route below asks for
  // authorization.
  app.get('/tr', (_request, reply) => reply.headers(pageHeaders).send(transcriptPage));
  app.get<{ Querystring: { callId?: string } }>('/transcripts/v1/lines', async (request, reply) => {
    const account = await authorize(provider, request, reply, scopes.voice);
    const { callId = '' } = request.query;
    // The first request fixes the beginning, and later ones write the same time back.
    const began = beginnings.get(callId) ?? Date.now();
    beginnings.set(callId, began);
    // Slice drops the fraction and stops at the end of the array. Two lines are there at once, 7
    // seconds give 2 + 2.33, so four, and from 12 seconds on it is the whole six.
    const spoken = conversation.slice(0, 2 + (Date.now() - began) / (secondsPerLine * 1000));
    return {
      items: spoken.map((text, index) => {
        // Even positions are the agent's, so the conversation must keep alternating and begin with
        // the agent.
        const isOwn = index % 2 === 0;
        return { speaker: isOwn ? account.contact.displayName : 'Caller', isOwn, text };
      }),
    };
  });
}
