/** Each user's own. */
export interface NoticeSettings {
  showCallNotifications: boolean;
  showChatNotifications: boolean;
  enableChatSounds: boolean;
  voicemails: { enablePopupNotifications: boolean; enableSoundNotifications: boolean };
}

/** The others belong to the installation. All of them outlast a sign-out. */
export interface ApplicationSettings extends NoticeSettings {
  runInBackground: boolean;
  runOnStartup: boolean;
  detailedLogging: boolean;
}

export const defaultNoticeSettings: NoticeSettings = {
  showCallNotifications: true,
  showChatNotifications: true,
  enableChatSounds: true,
  voicemails: { enablePopupNotifications: true, enableSoundNotifications: true },
};

export const defaultApplicationSettings: ApplicationSettings = {
  runInBackground: false,
  runOnStartup: false,
  detailedLogging: false,
  ...defaultNoticeSettings,
};

/** The defaults, with each member that `stored` has in the right form. */
export function overlay<Shape extends object>(defaults: Shape, stored: unknown): Shape {
  const members = Object.entries(defaults).map(([name, fallback]) => {
    const value = Reflect.get(Object(stored), name);
    if (typeof fallback === 'object') return [name, overlay(fallback, value)];
    return [name, typeof value === typeof fallback ? value : fallback];
  });
  return Object.fromEntries(members);
}
