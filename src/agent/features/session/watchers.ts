/*
 * Ties the actions of sign-in, configuration, registration and sign-out to the sagas that handle
 * them. The sign-in sagas meet in setRegistrationSucceeded, which starts the phonebook, the
 * personal settings and the announcement of the session side by side. The watchers come in two
 * lists, because the second has to go on working after the first is stopped.
 */
import type { HubHandlers } from '../../backend';
import { hostInteropBridge } from '../../host';
import {
  appConfigActions,
  authenticationActions,
  errorActions,
  every,
  latest,
  loadAgainAfter,
  personalSettingsActions,
  registrationActions,
  soapSessionActions,
} from '../../state';
import { loadApplicationConfig, loadApplicationConfigAgain, recoverConnection } from './configuration';
import { createMirrowSession, finishMirrowSignIn } from './desktop-sign-in';
import { unregisterPhone } from './ending';
import { announceSession, checkSoapSessionError, setSoapSoapSessionStatus } from './expiry';
import { getPersonalSettings, phonebookLooper } from './first-loads';
import { createSsoSession, registerPhone } from './web-sign-in';

/**
 * A function rather than a constant, because finishMirrowSignIn and loadApplicationConfig need the
 * hub handlers, which the caller passes in. One action may stand in several entries, so a new
 * reaction to a successful registration gets its own line instead of being called from another
 * saga.
 */
export const sessionWatchers = (hubHandlers: readonly HubHandlers[]) => [
  every(registrationActions.setRegistrationRequested, registerPhone),
  latest(registrationActions.setRegistrationSucceeded, phonebookLooper),
  every(registrationActions.setRegistrationSucceeded, getPersonalSettings),
  loadAgainAfter(personalSettingsActions.setPersonalSettingsFailed, getPersonalSettings),
  every(registrationActions.setRegistrationSucceeded, announceSession),
  every(authenticationActions.setMirrowAuthenticationRequested, createMirrowSession),
  every(authenticationActions.setMirrowAuthenticationSucceeded, () => finishMirrowSignIn(hubHandlers)),
  every(authenticationActions.setMirrowAuthenticationFailed, () => hostInteropBridge.sendMirrowTokenRefreshRequest()),
  every(authenticationActions.setSsoAuthenticationRequested, createSsoSession),
  every(appConfigActions.appConfigRequested, () => loadApplicationConfig(hubHandlers)),
  latest(appConfigActions.appConfigFailed, loadApplicationConfigAgain),
  every(soapSessionActions.setSoapSessionError, checkSoapSessionError),
  every(errorActions.hideNoConnectionError, recoverConnection),
];

/** These outlast the others, until the backend knows that the session is over. */
export const endingWatchers = [
  every(registrationActions.setUnregisterRequested, unregisterPhone),
  every(soapSessionActions.setSoapSessionStatus, setSoapSoapSessionStatus),
];
