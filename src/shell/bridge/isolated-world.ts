/** Runs in a world of its own, ahead of the page's scripts, in every frame. */
import { bridgeName, type IsolatedSettings } from '../common/wire';
import { reportCanvasPaint } from './isolated/canvas-paint';
import { handleContextMenu } from './isolated/context-menu';
import { allowDragging } from './isolated/dragging';
import { embedGuests } from './isolated/embedding';
import { reportFirstContent } from './isolated/first-content';
import { announceFullScreen, followFullScreen } from './isolated/full-screen';
import { answerClosing, createGuestMessaging } from './isolated/guest';
import { handleKeys } from './isolated/keys';
import { connect } from './isolated/main-process';
import { createMessaging } from './isolated/messaging';
import { guardNavigation } from './isolated/navigation';
import { refuseNewWindows } from './isolated/new-windows';
import { reportPaint } from './isolated/paint';
import { linkToPage } from './isolated/publishing';
import { allowResizing } from './isolated/resize-grips';
import { reportState } from './isolated/state';

declare const shellSettings: IsolatedSettings;

const { isolated, isGuest, embedsGuests, reportsPaint } = shellSettings;
/**
 * A guest's page sits in a frame directly below the window's page, so its main frame is the one
 * whose parent is `top`. A frame within the guest has the guest as its parent and gives false, as
 * does a frame in an ordinary page.
 */
const isTop = (isGuest ? parent : self) === top;
const main = connect(shellSettings);

// First, so that an open menu gets the keys before anything else.
if (isTop) handleContextMenu(main);
else addEventListener('contextmenu', (event) => event.preventDefault(), true);
handleKeys(main);
refuseNewWindows(main);
guardNavigation(main, isTop);
// Runs in the inner frames of ordinary pages too, unlike what follows.
if (!isGuest) announceFullScreen(main);

if (isTop) {
  const messaging = isGuest ? createGuestMessaging(main) : createMessaging(main);
  // Without isolation the page's side receives the messaging directly. With it, the bridge script
  // finds it under `bridgeName` in this world, together with `publish`.
  const publish = linkToPage({
    bridge: isolated ? undefined : messaging,
    connectGuest: embedsGuests ? embedGuests(main) : undefined,
  });
  if (isolated) Reflect.set(window, bridgeName, { ...messaging, publish });
  // Dragging, resizing and following full screen concern the window, which a guest doesn't own.
  if (isGuest) {
    answerClosing(main);
  } else {
    allowDragging(main);
    allowResizing(main);
    reportFirstContent(main);
    followFullScreen(main);
  }
  reportState(main);
  // Optional, as only some pages have their painting reported.
  if (reportsPaint) {
    reportPaint(main);
    reportCanvasPaint(main);
  }
}
