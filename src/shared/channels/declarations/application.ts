/*
 * Declares the channels through which pages and bridge scripts learn about the application, its
 * processes and the machine, along with a few plain signals. Entries made with `query` block the
 * calling page until the main process answers, so they suit values that are at hand at once; the
 * `request` entries reply without blocking.
 */
import type { PluginConfigurations } from '../../configuration/entries';
import {
  ConfigurationQueries,
  ExtensionsStatus,
  hostPageLeft,
  PreloadQueries,
  platformShowActiveWindow,
  REFRESH,
  ShortcutsEvents,
  ShortcutsStateEvents,
} from '../names';
import { event, message, push, query, request } from './kinds';
import { name } from './values';

export interface ApplicationInformation {
  appPath: string;
  logPath: string;
  version: string;
}

export interface MachineInformation {
  hostName: string;
  machineId?: string;
  /**
   * The union binds at compile time alone, since replies are not checked at run time.
   */
  platform: 'win32' | 'darwin';
  systemVersion: string;
}

/**
 * `WindowIdByTitle` is the one entry here whose argument is checked; the other messages and
 * requests take none.
 */
export const applicationChannels = {
  [PreloadQueries.ApplicationInformation]: query<ApplicationInformation>(),
  [PreloadQueries.MachineInformation]: query<MachineInformation>(),
  [PreloadQueries.CurrentProcessId]: query<number>(),
  [PreloadQueries.MainProcessId]: query<number>(),
  [PreloadQueries.AllProcessIds]: request().replies<number[]>(),
  [PreloadQueries.WindowIdByTitle]: request(name).replies<string[]>(),
  [PreloadQueries.NonUpdatable]: request().replies<boolean>(),

  [ConfigurationQueries.PluginConfigurations]: request().replies<PluginConfigurations>(),

  [ExtensionsStatus.Enabled]: message(),
  [ExtensionsStatus.Disabled]: message(),

  [ShortcutsStateEvents.FeatureEnabled]: message(),
  [ShortcutsEvents.Pressed]: push<[accelerator: string]>(),

  [platformShowActiveWindow]: event(),
  [hostPageLeft]: event(),
  [REFRESH]: message(),
};
