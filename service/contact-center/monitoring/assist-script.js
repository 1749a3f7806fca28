/*
 * Keeps the supervisor's page up to date. The application hands over the token, and may switch the
 * call, through the channel; each such message refreshes at once, and a timer does so every
 * second. Until a token arrives, `refresh` does nothing and the page keeps its first notice.
 */
import { AssistMessages } from '#shared/contact-center/supervisor-assist';
import { formatDuration } from '#shared/values/format-duration';

// A plain browser has no such object.
const channel = window.preloadedApi?.channel;
const element = (id) => document.getElementById(id);

let callId = new URLSearchParams(location.search).get('callId');
let token;

function show({ waitedSeconds, seconds, ...call }) {
  const texts = { ...call, waited: formatDuration(waitedSeconds), duration: formatDuration(seconds) };
  // Each key of the answer must be the id of an element; one without would throw and end up as
  // "does not answer".
  for (const [id, text] of Object.entries(texts)) element(id).textContent = text;
}

function tell(notice) {
  // The notice is a live region: writing the same text every second could make screen readers
  // repeat it.
  if (element('notice').textContent !== notice) element('notice').textContent = notice;
  element('notice').hidden = !notice;
  element('call').hidden = Boolean(notice);
}

async function refresh() {
  if (!token) return;
  const asked = callId;
  try {
    const response = await fetch(`${location.pathname}/calls/${encodeURIComponent(asked)}`, {
      headers: { Authorization: `Bearer ${token}` },
    });
    const answer = await response.json();
    // The call may have changed during the request; a late answer for the former one is dropped.
    if (asked !== callId) return;
    if (response.ok) show(answer);
    tell(response.ok ? '' : answer.message);
  } catch {
    tell('The service does not answer. Trying again…');
  }
}

channel?.addEventListener(AssistMessages.SupervisorParams, (_event, params) => {
  token = params.token;
  void refresh();
});
channel?.addEventListener(AssistMessages.CallIdUpdated, (_event, id) => {
  callId = id;
  void refresh();
});
channel?.addEventListener(AssistMessages.Hello, () => channel.send(AssistMessages.Ready));
channel?.send(AssistMessages.Ready);
setInterval(refresh, 1000);
