/** What an access token must carry for each part of the service. A token without it is answered with 403. */
export const scopes = {
  userProfile: 'api.user.user-profile',
  accountSettings: 'api.user.control-panel-settings',
  images: 'api.user.images-storage',
  logging: 'api.user.logging',
  contacts: 'api.user.address-book',
  chat: 'api.user.messaging',
  voice: 'api.user.voice',
  meetings: 'api.user.meetings',
  events: 'api.user.notifications',
} as const;

export type Scope = (typeof scopes)[keyof typeof scopes];
