import { PreloadQueries, WindowCommands, WindowQueries } from '#shared/channels/names';
import type { WindowManagement } from '#shared/channels/preloaded-api';
import { command, query } from './members';

/** Without a window id, each acts on the page's own window. */
export const windowManagement: WindowManagement = {
  blur: command(WindowCommands.Unfocus),
  close: command(WindowCommands.Close),
  destroy: command(WindowCommands.Destroy),
  hide: command(WindowCommands.Hide),
  maximize: command(WindowCommands.Maximize),
  minimize: command(WindowCommands.Minimize),
  setPosition: command(WindowCommands.SetPosition),
  setSize: command(WindowCommands.SetSize),
  show: command(WindowCommands.Show),
  unmaximize: command(WindowCommands.Unmaximize),
  openDevTools: command(WindowCommands.OpenDevTools),
  focus: command(WindowCommands.Focus),
  isFocused: query(WindowQueries.IsFocused),
  isMaximized: query(WindowQueries.IsMaximized),
  isMinimized: query(WindowQueries.IsMinimized),
  isFullScreen: query(WindowQueries.IsFullScreen),
  isVisible: query(WindowQueries.IsVisible),
  getPosition: query(WindowQueries.Position),
  getSize: query(WindowQueries.Size),
};

export const getWindowIdsByTitle = query(PreloadQueries.WindowIdByTitle);
