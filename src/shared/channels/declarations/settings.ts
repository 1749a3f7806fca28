/*
 * Declares the channels on which pages report changed settings and mirror their local storage.
 * Keys and values are bounded in length before they are accepted, and the backup request hands the
 * stored pairs back.
 */
import * as v from 'valibot';
import {
  languageChange,
  runInBackgroundChange,
  runOnStartupChange,
  StorageQueries,
  storageClear,
  storageRemoveItem,
  storageSetItem,
  storageSetItems,
} from '../names';
import { message, push, request } from './kinds';
import { name, text } from './values';

/**
 * The same order as the tuples that `storageSetItems` accepts.
 */
export type StorageEntry = [key: string, value: string];

/** The file storage mirrors a page's local storage, which holds no more than this. */
const storedValue = text(5 * 1024 * 1024);

/**
 * A channel name can be a key only once, so `languageChange` spreads two declarations into one
 * object to travel both ways.
 */
export const settingsChannels = {
  [runInBackgroundChange]: message(v.boolean()),
  [runOnStartupChange]: message(v.boolean()),
  [languageChange]: { ...message(text(64)), ...push<[language: string]>() },

  [storageSetItem]: message(name, storedValue),
  [storageSetItems]: message(v.array(v.strictTuple([name, storedValue]))),
  [storageRemoveItem]: message(name),
  [storageClear]: message(),
  [StorageQueries.Backup]: request().replies<StorageEntry[]>(),
};
