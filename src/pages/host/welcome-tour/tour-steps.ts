/**
 * One plate of the tour: a picture, two translation keys and the parameters for them.
 * `createTourSteps` builds the plates with `visible` false, and the tour page updates that flag in
 * place.
 */
export interface TourStep {
  imgUrl: string;
  plateNameTranslationKey: string;
  descriptionTranslationKey: string;
  translationParams?: Record<string, string>;
  /** Whether the whole plate is in view. */
  visible: boolean;
}

/**
 * Takes the keys without their common prefix: `MEETINGS` becomes `CORE.WELCOME_TOUR.MEETINGS`.
 */
const step = (imgUrl: string, name: string, description: string): TourStep => ({
  imgUrl,
  plateNameTranslationKey: `CORE.WELCOME_TOUR.${name}`,
  descriptionTranslationKey: `CORE.WELCOME_TOUR.${description}`,
  visible: false,
});

/**
 * Makes new objects at each call, so callers do not share `visible` flags.
 */
export function createTourSteps(mobileAppUrls: { android: string; ios: string }): TourStep[] {
  return [
    step('business-phone.svg', 'BUSINESS_PHONE', 'PLACE_RECEIVE_AND_MANAGE_CALLS'),
    step('meetings.svg', 'MEETINGS', 'HOST_ONLINE_MEETINGS'),
    step('chat.svg', 'TEAM_CHAT_BUSINESS_SMS', 'USE_INSTANT_MESSAGE'),
    step('presence.svg', 'PRESENCE', 'SEE_EVERYONES_PRESENCE'),
    step('file-collaboration.svg', 'FILE_COLLABORATION', 'ACCESS_YOUR_FILES_FROM'),
    {
      ...step('mobility.svg', 'MOBILITY', 'STAY_CONNECTED'),
      translationParams: { androidUrl: mobileAppUrls.android, iosUrl: mobileAppUrls.ios },
    },
  ];
}
