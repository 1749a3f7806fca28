/*
 * Runs the controls of the meeting page: it fetches the participant's name, shows their own camera
 * and passes button clicks to the desktop application through the preloaded API. Icons are added
 * in any browser, but without that API the handlers stay unbound and a message is shown instead.
 * With it, start binds the buttons, listens for events, and then asks for the token and turns the
 * camera on.
 */
import {
  createElement,
  Eraser,
  Maximize2,
  Minus,
  Pencil,
  PhoneOff,
  PictureInPicture2,
  ScreenShare,
  Square,
  Video,
  X,
} from 'lucide';
import { initials } from '#kit/initials';
import { api, application, byId, play, say } from './page.js';
import { offerSharing } from './sharing.js';

const icons = {
  minimize: Minus,
  maximize: Square,
  expand: Maximize2,
  close: X,
  camera: Video,
  share: ScreenShare,
  draw: Pencil,
  erase: Eraser,
  compact: PictureInPicture2,
  end: PhoneOff,
};
for (const button of document.querySelectorAll('[data-icon]')) {
  button.prepend(createElement(icons[button.dataset.icon], { width: 16, height: 16, 'aria-hidden': true }));
}

const ownVideo = document.querySelector('#self video');

async function enter(token) {
  const headers = token ? { Authorization: `Bearer ${token}` } : {};
  const answer = await fetch('/api/participants', { method: 'POST', headers });
  // After a 401 the name stays as it was; enter runs again when onAuthTokenUpdated brings a token.
  if (answer.status === 401) return application.sendAuthorizationRequest();
  const { name } = await answer.json();
  document.querySelector('#self figcaption').textContent = name;
  document.querySelector('.initials').textContent = initials(name);
}

async function switchCamera(isOn) {
  try {
    play(ownVideo, isOn ? await navigator.mediaDevices.getUserMedia({ video: true }) : undefined);
  } catch ({ name }) {
    say(name === 'NotFoundError' ? 'No camera was found.' : `The camera could not be started (${name}).`);
  }
  // The outcome is read back from the element, not from isOn, so a camera that failed to start
  // leaves the picture hidden and the button unpressed.
  ownVideo.hidden = !ownVideo.srcObject;
  byId('camera').ariaPressed = String(!ownVideo.hidden);
}

function switchCompactMode(isOn) {
  document.body.classList.toggle('compact', isOn);
  application.sendEnableCompactMode(isOn);
  // Focus goes to the button that undoes the switch.
  byId(isOn ? 'expand' : 'compact').focus();
}

function start() {
  const { windowManagement: ownWindow, remote } = api;
  const actions = {
    minimize: () => application.sendMinimizeCompactWindow(),
    maximize: async () => ((await ownWindow.isMaximized()) ? ownWindow.unmaximize() : ownWindow.maximize()),
    close: () => ownWindow.close(),
    // A hidden picture means the camera is off, so passing hidden as the wanted state toggles it.
    camera: () => switchCamera(ownVideo.hidden),
    compact: () => switchCompactMode(true),
    expand: () => switchCompactMode(false),
    end() {
      application.sendEndMeeting();
      ownWindow.close();
    },
  };
  for (const [id, action] of Object.entries(actions)) byId(id).addEventListener('click', action);

  application.onEndMeeting(() => ownWindow.close());
  application.getSupportedFeatures((_event, { compactModeCompatible, annotation }) => {
    byId('compact').hidden = !compactModeCompatible;
    offerSharing(annotation);
  });
  remote.onAuthTokenUpdated((_event, { token }) => enter(token));
  remote.getAuthToken().then(enter);
  void switchCamera(true);
}

byId('draw').hidden = true;
byId('erase').hidden = true;
if (api) start();
else say('Open this meeting in the application.');
