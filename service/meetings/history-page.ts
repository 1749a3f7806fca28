/*
 * Renders the meeting history and the short notices shown in its place, both as complete pages
 * with the same stylesheet. The caller looks up the account and the meetings; these functions only
 * turn them into markup.
 */
import type { Meeting } from '#shared/service-api/records';
import { html } from '../pages/html';
import { brand, page } from '../pages/page';

const button = 'strell-button strell-button_secondary';

export function noticePage(title: string, text: string): string {
  return page(
    'en',
    title,
    html`<main class="history"><h1 class="strell-display">${title}</h1><p>${text}</p></main>`,
    'meetings.css',
  );
}

export function historyPage(
  userName: string,
  past: (Meeting & { recording?: string })[],
  recordingsOrigin: string,
): string {
  // Rows keep the order of `past`. The date is always in English but in the time zone of the
  // service's process. A download link is made only for a meeting with a recording, and
  // `recordingsOrigin` must come without a final slash, since one is added before the name.
  const rows = past.map(
    ({ url, title, organizer, startsAt, recording }) => html`
      <li>
        <span>
          <b>${title}</b>
          <span class="strell-caption">
            ${new Date(startsAt).toLocaleString('en', { dateStyle: 'medium', timeStyle: 'short' })} · ${organizer}
          </span>
        </span>
        ${recording && html`<a class="${button}" href="${recordingsOrigin}/${recording}">Download recording</a>`}
        <a class="${button}" href="${url}">Meet again</a>
      </li>`,
  );
  const body = html`<main class="history">
    <header>
      ${brand}
      <span>${userName}</span>
      <a class="strell-link" href="https://support.orvane.example/help">Help</a>
      <a class="strell-link" href="/AccountManager/Logout.aspx">Sign out</a>
    </header>
    <h1 class="strell-display">Past meetings</h1>
    <p class="strell-muted">This is a sample page of the local service. Its recording is silent, and goes to your downloads folder.</p>
    <ul>${rows}</ul>
  </main>`;
  return page('en', 'Meeting History', body, 'meetings.css');
}
