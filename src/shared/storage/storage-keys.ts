/** The keys of the file storage that the main process reads. */
export const storageKeys = {
  language: 'language',
  mainWindowState: 'main-window-state',
  launchedByUpdater: 'launched-by-updater',
} as const;
