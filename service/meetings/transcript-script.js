// A plain browser has no such object.
const api = window.preloadedApi;
const query = new URLSearchParams(location.search);
const [status, failure, lines] = ['status', 'failure', 'lines'].map((id) => document.getElementById(id));

function showStatus(text) {
  status.textContent = text;
  status.classList.toggle('strell-badge_success', text === 'Active');
  // Each registration hears one status.
  api?.onCallStatusUpdated((_event, next) => showStatus(next));
}

async function loadLines() {
  try {
    // In a plain browser api is undefined, so this throws and the failure banner appears.
    const headers = { Authorization: `Bearer ${await api.getAuthToken()}` };
    const answer = await fetch(`/transcripts/v1/lines?callId=${encodeURIComponent(query.get('callId'))}`, { headers });
    const { items, message } = await answer.json();
    if (!answer.ok) throw new Error(message);
    // The answer holds the conversation from its start, so the lines already shown are skipped:
    // with 3 on the page and 5 in the answer, the last 2 are added. This needs the container to
    // hold nothing but lines.
    for (const { speaker, isOwn, text } of items.slice(lines.children.length)) {
      const line = lines.appendChild(document.createElement('p'));
      line.classList.toggle('own', isOwn);
      line.append(Object.assign(document.createElement('b'), { textContent: speaker }), text);
      line.scrollIntoView();
    }
    failure.hidden = true;
  } catch (error) {
    failure.textContent = `The transcript could not be loaded. ${error.message}`;
    failure.hidden = false;
  }
}

showStatus(query.get('callStatus'));
void loadLines();
// Polling depends on the status text, while the first load above does not, so a call that is no
// longer active still shows its lines.
setInterval(() => status.textContent === 'Active' && loadLines(), 1000);
