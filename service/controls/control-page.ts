/*
 * Renders the page from which the controls are worked in a browser. Each entry of `controls`
 * becomes a card with a form, and each of its fields becomes a labelled input. The forms post to
 * the control's path through `control-page.js`, which shows the answer in the card's `output`.
 */
import { controlPagePath } from '#shared/service-api/local-service';
import { agentPageOrigin, portalPath } from '../contact-center/plain-page/portal';
import { type Html, html } from '../pages/html';
import { assetsPath, brand, page } from '../pages/page';
import type { State } from '../state';
import { controls } from './controls';
import type { Field, Fields } from './fields';

/**
 * Options win over a range. The list marks no option as selected, so the browser starts with the
 * first one and `initial` has no effect there.
 */
function input(name: string, { initial, options, range }: Field<unknown>): Html {
  if (options) {
    const items = options.map((option) => html`<option>${option}</option>`);
    return html`<select class="strell-select" name="${name}">${items}</select>`;
  }
  // Only a field with a range becomes a number input; its limits are those the browser enforces
  // before the form is submitted.
  const limits = range && html`type="number" min="${range.min}" max="${range.max}"`;
  return html`<input class="strell-input" name="${name}" value="${String(initial)}" spellcheck="false" ${limits}>`;
}

/**
 * The key of a field becomes the input's `name`, and with it the key in the JSON that the script
 * posts. Renaming a field therefore changes what the service receives.
 */
function inputs(fields: Fields): Html[] {
  return Object.entries(fields).map(
    ([name, field]) =>
      html`<label class="strell-field"><span class="strell-label">${field.label}</span>${input(name, field)}</label>`,
  );
}

export function controlPage({ outages, origin }: State): string {
  const agentPage = agentPageOrigin(origin);
  // The name serves as the last part of the form's address and as the stem of the title's element
  // id, so it must suit both. The `outage` card alone starts with text in its output, the present
  // state of the outages.
  const forms = Object.entries(controls).map(
    ([name, { title, description, action, fields }]) => html`
      <form class="card" action="${controlPagePath}/${name}" aria-labelledby="${name}-title">
        <header><h2 id="${name}-title">${title}</h2><code>${name}</code></header>
        <p class="strell-muted">${description}</p>
        <div class="fields">${inputs(fields)}</div>
        <footer>
          <button class="strell-button strell-button_secondary" type="submit">${action}</button>
          <output>${name === 'outage' && outages.describe()}</output>
        </footer>
      </form>`,
  );
  return page(
    'en',
    'Local service',
    html`<main class="controls">
      ${brand}
      <h1 class="strell-display">Local service</h1>
      <p class="strell-muted">Make things happen to the running application. From a terminal:
        <code>npm run control -- call --from "Amara Nwosu"</code></p>
      <p class="strell-muted">Work as <code>agent</code> in a browser, signed in by
        <a href="${agentPage}/sts">the portal</a>, <a href="${agentPage}${portalPath}/sso">single sign-on</a> or
        <a href="${agentPage}${portalPath}/ucode">a uCode</a>.</p>
      <div class="cards">${forms}</div>
    </main>
    <script type="module" src="${assetsPath}/control-page.js"></script>`,
  );
}
