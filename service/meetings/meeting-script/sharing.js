/*
 * Lets the user share a screen or window and draw on a shared screen as if they were an attendee.
 * A click on the share button opens the dialog, the chosen source is captured, and show puts the
 * stream and the buttons into the matching state. The variable sharedId and the pressed state of
 * the draw button are the state the handlers read. Failure, cancelling and the end of the capture
 * all lead back through stopSharing.
 */
import { api, application, byId, play, say } from './page.js';

const attendee = { id: 'attendee', name: 'Attendee', color: '#1e88e5' };

const video = document.querySelector('#shared video');
const dialog = document.querySelector('dialog');
const isScreen = (sourceId) => sourceId.startsWith('screen');
const isDrawing = () => byId('draw').ariaPressed === 'true';
/**
 * Undefined while nothing is shared; the share button's handler reads it to choose between
 * starting and stopping.
 */
let sharedId;

/**
 * A window clears the preview, so moving from a screen's button to a window's leaves no screen
 * marked.
 */
function markScreen(sourceId) {
  if (isScreen(sourceId)) application.sendScreenPreview({ id: sourceId });
  else application.sendScreenPreviewClear();
}

function sourceButton({ id, name, thumbnail }) {
  const button = Object.assign(document.createElement('button'), { value: id, title: name });
  button.append(
    Object.assign(document.createElement('img'), { src: thumbnail, alt: '' }),
    Object.assign(document.createElement('span'), { className: 'strell-truncate', textContent: name }),
  );
  for (const type of ['focus', 'pointerenter']) button.addEventListener(type, () => markScreen(id));
  return button;
}

/** Gives the chosen source's id, or an empty text. */
async function choose() {
  application.sendScreenPreviewCreate();
  const thumbnailSize = { width: 200, height: 125 };
  const sources = await api.desktopCapturer.getSources({ types: ['screen', 'window'], thumbnailSize });
  byId('sources').replaceChildren(...sources.map(sourceButton));
  // A dialog keeps its last returnValue, and Escape does not change it, so without this reset a
  // cancelled choice would repeat the previous one.
  dialog.returnValue = '';
  dialog.showModal();
  return new Promise((resolve) => dialog.addEventListener('close', () => resolve(dialog.returnValue), { once: true }));
}

function show(sourceId, stream, mayDraw) {
  sharedId = sourceId;
  play(video, stream);
  byId('shared').hidden = !stream;
  byId('draw').hidden = !mayDraw;
  byId('share').lastElementChild.textContent = stream ? 'Stop sharing' : 'Share';
}

function stopSharing() {
  if (isDrawing()) switchDrawing(false);
  application.sendScreenPreviewDestroy();
  // Called without arguments, show forgets the source, stops the tracks and hides the picture and
  // the draw button.
  show();
  say('');
}

async function startSharing(mayDraw) {
  try {
    const sourceId = await choose();
    if (!sourceId) return stopSharing();
    markScreen(sourceId);
    const mandatory = { chromeMediaSource: 'desktop', chromeMediaSourceId: sourceId };
    const stream = await navigator.mediaDevices.getUserMedia({ video: { mandatory } });
    // Fires when the capture ends from outside, such as when a shared window closes. Stopping a
    // track from script does not fire it, so stopSharing does not call itself through play.
    stream.getVideoTracks()[0].addEventListener('ended', stopSharing);
    show(sourceId, stream, mayDraw && isScreen(sourceId));
    say(isScreen(sourceId) ? 'You are sharing your screen.' : 'You are sharing a window.');
  } catch (error) {
    stopSharing();
    // This has to follow stopSharing, which empties the status.
    say(`That could not be shared. ${error.message}`);
  }
}

function switchDrawing(isOn) {
  byId('draw').ariaPressed = String(isOn);
  byId('erase').hidden = !isOn;
  video.classList.toggle('drawable', isOn);
  if (!isOn) return application.sendAnnotatorStopWindow();
  application.sendSharedScreenId({
    id: sharedId,
    attendantId: 'self',
    attendantName: document.querySelector('#self figcaption').textContent,
    presenterCanAnnotate: true,
    isSharingAppScreen: false,
    showAnnotatorTooltip: true,
    hideAnnotatorTooltipTimeInMs: 3000,
    strokeWidth: 5,
  });
}

/** The picture lies in the middle of its element, as large as fits. */
function drawAsAttendee({ type, buttons, offsetX, offsetY }) {
  // A value of 1 means that the primary button alone is held, so mere hovering draws nothing.
  if (!isDrawing() || buttons !== 1) return;
  const { clientWidth, clientHeight, videoWidth, videoHeight } = video;
  // For an element of 800 by 600 and a video of 1600 by 900, the scale is min(0.5, 0.67) = 0.5, so
  // the picture is 800 by 450 with bars of 75 above and below. The point (200, 75) becomes x = 0.5
  // - 200/800 = 0.25 and y = 0.5 - 225/450 = 0. Points in the bars fall outside 0 to 1.
  const scale = Math.min(clientWidth / videoWidth, clientHeight / videoHeight);
  const x = 0.5 + (offsetX - clientWidth / 2) / (videoWidth * scale);
  const y = 0.5 + (offsetY - clientHeight / 2) / (videoHeight * scale);
  application.sendAnnotatorMapEvent(
    JSON.stringify({ id: attendee.id, points: [[x, y]], continues: type === 'pointermove' }),
  );
}

export function offerSharing(supportsAnnotation) {
  // Stays false until the application answers, and is read at the click, so a share started
  // earlier offers no drawing.
  let mayDraw = false;
  application.getCanHostAnnotate(
    (_event, { canHostAnnotation }) => (mayDraw = supportsAnnotation && canHostAnnotation),
  );
  application.onAnnotationWindowCreated(() => {
    application.sendAnnotatorConnect(attendee);
    say('Drag across the picture to draw as an attendee would. Your own pen is in the corner of the screen.');
  });
  byId('share').addEventListener('click', () => (sharedId ? stopSharing() : startSharing(mayDraw)));
  byId('draw').addEventListener('click', () => switchDrawing(!isDrawing()));
  byId('erase').addEventListener('click', () => application.sendClearAnnotationScreen());
  for (const type of ['pointerdown', 'pointermove']) video.addEventListener(type, drawAsAttendee);
}
