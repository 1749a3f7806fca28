/*
 * Builds the sample portal page as one HTML string. Each card is a section with a heading, a
 * description and its controls, and page wraps them all in the common document. The forms and
 * buttons do nothing by themselves: portal-script.js gives them their behaviour, while the links
 * lead to other routes or sites.
 */
import { type Html, html } from '../pages/html';
import { assetsPath, page } from '../pages/page';

const button = 'strell-button strell-button_secondary';
const risky = `${button} strell-button_neutral`;

/**
 * The title and description are strings and get escaped; content is Html already and goes in as it
 * is.
 */
const card = (title: string, description: string, content: Html) => html`
  <section class="card">
    <h2>${title}</h2>
    <p class="strell-muted">${description}</p>
    ${content}
  </section>`;

/** The local service's stand-in for a web application that the main window embeds. */
export function portalPage(): string {
  // An array of Html can stand in a template directly, where its items are joined in this order
  // without separators.
  const cards = [
    card(
      'Your note',
      'This page keeps it until the next sign-in, and tells it to the application.',
      html`<form class="actions">
        <input class="strell-input" name="note" aria-label="Note" maxlength="200" autocomplete="off">
        <button class="strell-button">Save</button>
      </form>`,
    ),
    card(
      'Links',
      'Whatever lies outside the portal opens in your browser.',
      html`<div class="actions">
        <a class="${button}" href="https://support.orvane.example/help" target="_blank">Open a new window</a>
        <a class="${button}" href="https://www.orvane.example/">Navigate away</a>
      </div>`,
    ),
    card(
      'Misbehave',
      'See how the application copes with a page that goes wrong.',
      html`<div class="actions">
        <button class="${risky}" type="button" id="flood">Flood messages</button>
        <button class="${risky}" type="button" id="crash">Crash</button>
        <a class="${risky}" href="/endless">Load for ever</a>
        <a class="${risky}" href="/missing">Go to a missing page</a>
        <a class="${risky}" href="/stranger">Redirect to a stranger</a>
      </div>`,
    ),
  ];
  // The script finds its elements by the form, the field name note, the ids flood and crash, and
  // the h1, so a change to these must be made there too.
  return page(
    'en',
    'Portal',
    html`<main class="controls portal">
      <h1 class="strell-display">Welcome</h1>
      <p class="strell-muted">This is a sample page of the local service, shown inside the application.</p>
      <div class="cards">${cards}</div>
    </main>
    <script type="module" src="${assetsPath}/portal-script.js"></script>`,
  );
}
