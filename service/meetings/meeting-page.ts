/*
 * Renders the page of one meeting as fixed markup, in which only the title varies. Camera, sharing
 * and window buttons carry ids but no behaviour of their own; the page loads `meeting.js` for
 * that. Changing an id here means checking that script too.
 */
import type { Meeting } from '#shared/service-api/records';
import { html } from '../pages/html';
import { assetsPath, page } from '../pages/page';

/**
 * These buttons show just an icon, so the label goes into `aria-label` for screen readers and
 * `title` for the pointer.
 */
const windowButton = (id: string, icon: string, label: string) =>
  html`<button type="button" id="${id}" data-icon="${icon}" aria-label="${label}" title="${label}"></button>`;

/**
 * Here the label is visible text and needs no extra attribute. `look` replaces the default style,
 * as for the End button.
 */
const tool = (id: string, icon: string, label: string, look = 'strell-button_secondary') =>
  html`<button type="button" class="strell-button ${look}" id="${id}" data-icon="${icon}"><span>${label}</span></button>`;

/** The local service's stand-in for the meeting service's page. */
export function meetingPage({ title }: Meeting): string {
  // The shared picture and the camera video start hidden, and the initials, caption and status
  // start empty. The videos are muted because browsers may block autoplay with sound. The script
  // is a module, so it runs after the markup is parsed and finds the elements in place.
  const body = html`<div class="meeting">
    <header>
      <h1 class="strell-truncate">${title}</h1>
      ${windowButton('minimize', 'minimize', 'Minimize')}
      ${windowButton('maximize', 'maximize', 'Maximize')}
      ${windowButton('expand', 'expand', 'Back to full size')}
      ${windowButton('close', 'close', 'Close')}
    </header>
    <main>
      <p class="note">Nobody else is in this meeting: it is a sample page of the local service.</p>
      <div class="stage">
        <figure id="shared" hidden><video autoplay muted aria-label="What you share"></video></figure>
        <figure id="self">
          <video autoplay muted aria-label="Your camera" hidden></video>
          <span class="initials" aria-hidden="true"></span>
          <figcaption></figcaption>
        </figure>
      </div>
      <p class="note" id="status" role="status"></p>
    </main>
    <footer>
      ${tool('camera', 'camera', 'Camera')}
      ${tool('share', 'share', 'Share')}
      ${tool('draw', 'draw', 'Allow drawing')}
      ${tool('erase', 'erase', 'Clear')}
      ${tool('compact', 'compact', 'Compact')}
      ${tool('end', 'end', 'End', 'strell-button_dangerous')}
    </footer>
  </div>
  <dialog aria-labelledby="choose-title">
    <form method="dialog">
      <h2 id="choose-title">Choose what to share</h2>
      <div id="sources"></div>
      <button class="strell-button strell-button_secondary" value="">Cancel</button>
    </form>
  </dialog>
  <script type="module" src="${assetsPath}/meeting.js"></script>`;
  // The title appears twice, in the header above and as the title of the page.
  return page('en', title, body, 'meetings.css');
}
