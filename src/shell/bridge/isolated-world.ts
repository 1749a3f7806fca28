/** Runs in a world of its own, ahead of the page's scripts, in every frame. */
import { bridgeName, type IsolatedSettings } from '../common/wire';
import { handleContextMenu } from './isolated/context-menu';
import { allowDragging } from './isolated/dragging';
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

const main = connect(shellSettings);

// First, so that an open menu gets the keys before anything else.
if (self === top) handleContextMenu(main);
else addEventListener('contextmenu', (event) => event.preventDefault(), true);
handleKeys(main);
refuseNewWindows(main);
guardNavigation(main);

if (self === top) {
  const messaging = createMessaging(main);
  const publish = linkToPage(shellSettings.isolated ? undefined : messaging);
  if (shellSettings.isolated) Reflect.set(window, bridgeName, { ...messaging, publish });
  allowDragging(main);
  allowResizing(main);
  reportState(main);
  if (shellSettings.reportsPaint) reportPaint(main);
}
