import { ShellCommands } from '#shared/channels/names';
import type { RequestArguments } from '#shared/channels/types';
import { channels } from './channels';

/** For a page that may open addresses outside the application, but has no `ipcRenderer`. */
export const shell = {
  openExternal: (...args: RequestArguments<typeof ShellCommands.OpenExternal>) =>
    channels.invoke(ShellCommands.OpenExternal, ...args),
};
