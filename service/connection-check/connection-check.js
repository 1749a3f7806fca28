/*
 * Shows the user, in a frame inside the application, whether the service recognises them. A check
 * asks the host for a token, fetches the user's own contact with it and keeps the outcome in
 * `result`; `render` then draws the row from `text`, `isChecking` and `result`. One check runs on
 * load and more follow from the button, while the host's language may change the texts at any
 * time.
 */
import { endpoints } from '#shared/service-api/endpoints';
import { call, subscribe } from './host-connection.js';
import { texts } from './texts';

const row = document.querySelector('.connection-check');
const [heading, detail, button] = ['b', '.strell-caption', 'button'].map((selector) => row.querySelector(selector));

let text = texts['en-US'];
let isChecking = false;
/** Who the service took the user for at the last check, and when; nothing if that failed. */
let result;

function render() {
  const { lang } = document.documentElement;
  if (isChecking) {
    heading.textContent = text.checking;
    detail.textContent = '';
  } else if (result) {
    heading.textContent = text.connected(result.name);
    detail.textContent = text.checkedAt(result.time.toLocaleTimeString(lang, { timeStyle: 'short' }));
  } else {
    heading.textContent = text.failed;
    detail.textContent = text.advice;
  }
  button.textContent = text.check;
  // The button stays focusable and still sends clicks, which is why its listener has to test
  // `isChecking` itself.
  button.ariaDisabled = String(isChecking);
}

async function fetchOwnContact() {
  const token = await call('authentication.getToken');
  const response = await fetch(row.dataset.api + endpoints.ownContact.path, {
    headers: { Authorization: `Bearer ${token}` },
    signal: AbortSignal.timeout(15_000),
  });
  if (!response.ok) throw new Error(`The service answered with ${response.status}`);
  return response.json();
}

/**
 * A failed token call, a timeout and a bad status all end in the catch, so callers read the
 * outcome from `result`.
 */
async function check() {
  isChecking = true;
  render();
  try {
    result = { name: (await fetchOwnContact()).displayName, time: new Date() };
  } catch (error) {
    result = undefined;
    void call('logging.warn', 'The connection check has failed', error.message);
  }
  isChecking = false;
  render();
}

button.addEventListener('click', async () => {
  if (isChecking) return;
  await check();
  const outcome = result ? { type: 'success', content: text.works } : { type: 'error', content: text.failed };
  await call('toast.show', { id: 'connection-check', ...outcome });
});

subscribe('i18n.language$', (language) => {
  // The page's language and its texts fall back to US English together.
  document.documentElement.lang = language in texts ? language : 'en-US';
  text = texts[document.documentElement.lang];
  render();
  void call('frame.ready');
});
void check();
