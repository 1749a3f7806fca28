/*
 * Declares the channels that control and query application windows. Commands take an optional
 * record holding the window id, whereas queries take the bare id as their argument. Either way a
 * missing id means the sender's own window, and an id in text form stays text, so receivers must
 * handle both "42" and 42.
 */
import * as v from 'valibot';
import { WindowCommands, WindowEvents, WindowQueries } from '../names';
import { message, push, request } from './kinds';
import { count, name, record } from './values';

/**
 * Goes to pages as the single argument of `WindowEvents.StateChanged`.
 */
export interface AppWindowState {
  isFullscreen: boolean;
  maximized: boolean;
  minimized: boolean;
  size: [width: number, height: number];
  position: [x: number, y: number];
  /** Only on Windows. */
  inTray?: boolean;
  /** Only on macOS. */
  hidden?: boolean;
}

// Window systems keep geometry in 16 bits.
const coordinate = v.pipe(v.number(), v.integer(), v.minValue(-32_768), v.maxValue(32_767));
/**
 * Narrows `coordinate` to 0 through 32,767: a window may stand at x = -200 but cannot be -200
 * wide, and 400.5 fails as not whole.
 */
const length = v.pipe(coordinate, v.minValue(0));

/** Absent or zero: the sender's own window. Ids found by title are decimal text, and may come back as such. */
const windowId = v.optional(v.union([count, v.pipe(v.string(), v.regex(/^\d{1,15}$/))]));

/**
 * Both no argument and `{}` pass, and `{ windowId: '42' }` names another window. One declaration
 * serves all the commands that need nothing more.
 */
const command = message(v.optional(record({ windowId })));
/**
 * Takes the id itself, not a record around it: 42 passes, `{ windowId: 42 }` does not.
 */
const flag = request(windowId).replies<boolean>();

export const windowChannels = {
  [WindowCommands.Minimize]: command,
  [WindowCommands.Close]: command,
  [WindowCommands.Hide]: command,
  [WindowCommands.Maximize]: command,
  [WindowCommands.Unmaximize]: command,
  [WindowCommands.Show]: command,
  [WindowCommands.Unfocus]: command,
  [WindowCommands.Destroy]: command,
  [WindowCommands.Focus]: command,
  [WindowCommands.OpenDevTools]: message(
    v.optional(record({ windowId, args: v.optional(record({ mode: v.optional(name) })) })),
  ),
  [WindowCommands.SetPosition]: message(record({ windowId, args: record({ x: coordinate, y: coordinate }) })),
  [WindowCommands.SetSize]: message(record({ windowId, args: record({ width: length, height: length }) })),

  [WindowQueries.IsMaximized]: flag,
  [WindowQueries.IsFullScreen]: flag,
  [WindowQueries.IsFocused]: flag,
  [WindowQueries.IsMinimized]: flag,
  [WindowQueries.IsVisible]: flag,
  [WindowQueries.Position]: request(windowId).replies<[x: number, y: number]>(),
  [WindowQueries.Size]: request(windowId).replies<[width: number, height: number]>(),

  [WindowEvents.StateChanged]: push<[state: AppWindowState]>(),
  [WindowEvents.TitleDblClicked]: message(),
};
