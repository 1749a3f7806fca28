export { applicationConfigLoaded } from './configuration';
export { clearSession, sessionCleared, waitForUnregistration } from './ending';
export { expiryMarkKey, sessionExpired } from './expiry';
export { type LaunchMode, parseLaunchParameters } from './launch-parameters';
export { clearSessionCookies } from './session-cookies';
export { endingWatchers, sessionWatchers } from './watchers';
