/** The keys of the file storage that the main process reads or writes. */
export const storageKeys = {
  language: 'language',
  mainWindowState: 'main-window-state',
  launchedByUpdater: 'launched-by-updater',
  cleanablePartitions: 'cleanable-partitions',
  callMode: 'callMode',
  forceCallMode: 'forceCallModeFromStorage',
} as const;

/** What the main process may store of itself before the host page has asked for the list. */
export const keysAheadOfHost: readonly string[] = [
  storageKeys.mainWindowState,
  storageKeys.callMode,
  storageKeys.forceCallMode,
];
