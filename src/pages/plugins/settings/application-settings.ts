/** They belong to the installation, and outlast a sign-out. */
export interface ApplicationSettings {
  runInBackground: boolean;
  runOnStartup: boolean;
  detailedLogging: boolean;
  showCallNotifications: boolean;
  showChatNotifications: boolean;
  enableChatSounds: boolean;
  voicemails: { enablePopupNotifications: boolean; enableSoundNotifications: boolean };
}

export const defaultApplicationSettings: ApplicationSettings = {
  runInBackground: false,
  runOnStartup: false,
  detailedLogging: false,
  showCallNotifications: true,
  showChatNotifications: true,
  enableChatSounds: true,
  voicemails: { enablePopupNotifications: true, enableSoundNotifications: true },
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
