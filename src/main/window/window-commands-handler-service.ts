/*
 * Connects the window commands and queries that pages send to the native windows. Commands get no
 * answer and queries return a value, but both look up their operation in a table keyed by channel
 * name, after settling which window is meant from the sender's rights and the id it named.
 * Registration runs over the shared name lists, and disposal goes over the same names.
 */
import { WindowCommands, WindowQueries } from '#shared/channels/names';
import type { MessageArguments, Reply } from '#shared/channels/types';
import { type MessageEvent, type ShellWindow, type WindowId, windows } from '#shell';
import { channels } from '../messaging/channels';
import { mayCommandOtherWindows } from '../messaging/sender-rights';
import { windowManagementChannels } from './window-rights';

type Command = (typeof WindowCommands)[keyof typeof WindowCommands];
type Query = (typeof WindowQueries)[keyof typeof WindowQueries];

/**
 * The mapped type demands an entry for each command name, so a new name in `WindowCommands`
 * doesn't compile until it is handled here.
 */
const commandsMapping: { [Name in Command]: (window: ShellWindow, ...message: MessageArguments<Name>) => void } = {
  [WindowCommands.Minimize]: (window) => window.minimize(),
  [WindowCommands.Close]: (window) => window.close(),
  [WindowCommands.Hide]: (window) => window.hide(),
  [WindowCommands.Maximize]: (window) => window.maximize(),
  [WindowCommands.Unmaximize]: (window) => window.unmaximize(),
  [WindowCommands.OpenDevTools]: (window, message) => window.page.openTools(message?.args),
  [WindowCommands.Show]: (window) => window.show(),
  [WindowCommands.Unfocus]: (window) => window.blur(),
  [WindowCommands.SetPosition]: (window, { args }) => window.setPosition(args.x, args.y),
  [WindowCommands.SetSize]: (window, { args }) => window.setSize(args.width, args.height),
  [WindowCommands.Destroy]: (window) => window.destroy(),
  [WindowCommands.Focus]: (window) => window.focus(),
};

/**
 * A query is answered even when no window is found: flags read as false, position and size as [0,
 * 0].
 */
const queriesMapping: { [Name in Query]: (window?: ShellWindow) => Reply<Name> } = {
  [WindowQueries.IsMaximized]: (window) => window?.maximized ?? false,
  [WindowQueries.IsMinimized]: (window) => window?.minimized ?? false,
  [WindowQueries.IsFullScreen]: (window) => window?.isFullScreen ?? false,
  [WindowQueries.IsVisible]: (window) => window?.visible ?? false,
  [WindowQueries.IsFocused]: (window) => window?.focused ?? false,
  [WindowQueries.Position]: (window) => window?.getPosition() ?? [0, 0],
  [WindowQueries.Size]: (window) => window?.getSize() ?? [0, 0],
};

/** Carries out what a page asks through `windowManagement`, on the native window itself. */
export class WindowCommandsHandlerService {
  initialize(): void {
    for (const command of Object.values(WindowCommands)) listenFor(command);
    for (const query of Object.values(WindowQueries)) {
      channels.handle(query, (event, windowId) => queriesMapping[query](findTarget(event, windowId)));
    }
  }

  dispose(): void {
    for (const channel of windowManagementChannels) {
      channels.removeAll(channel);
    }
  }
}

function listenFor<Name extends Command>(command: Name): void {
  channels.on(command, (event, ...message) => {
    // The id travels in the first argument, which a sender may omit. A command whose window isn't
    // found is dropped.
    const window = findTarget(event, message[0]?.windowId);
    if (window) commandsMapping[command](window, ...message);
  });
}

/** The window with that id; without one, or without the right to name one, the sender's own. */
function findTarget(event: MessageEvent, windowId: WindowId | string = 0): ShellWindow | undefined {
  // `Number` turns '7' into 7, while 0 and text such as 'abc' (NaN) are falsy and fall through to
  // the sender's own window. A number that belongs to no window isn't replaced by the sender's.
  return windows.byId((mayCommandOtherWindows(event.page) && Number(windowId)) || event.window.id);
}
