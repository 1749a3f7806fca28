// A plain browser has no such object.
export const api = window.preloadedApi;
export const application = api?.remote.ipcRenderer;

export const byId = (id) => document.getElementById(id);

export function say(text) {
  byId('status').textContent = text;
}

/** Shows a stream in a video, or none. The one before is stopped. */
export function play(video, stream) {
  for (const track of video.srcObject?.getTracks() ?? []) track.stop();
  video.srcObject = stream ?? null;
}
