/*
 * Loads the application configuration and starts the hub connection with it. One saga fetches the
 * configuration and the backend version, hands both to SignalRManager and then announces
 * applicationConfigLoaded. The other two deal with trouble: one waits and requests the
 * configuration again, the other checks after an outage which error still holds. They meet in the
 * store, through the error state and the SignalR status.
 */
import { createAction } from '@reduxjs/toolkit';
import { call, delay, put, race, select, take } from 'typed-redux-saga';
import { AppConfigApi, BackendVersionApi, type HubHandlers, keepAlivePing, SignalRManager } from '../../backend';
import {
  type AppConfig,
  appLogger,
  defaultAppConfig,
  getCookie,
  requireSessionId,
  SignalRConnectionStatus,
  sessionCookieNames,
} from '../../model';
import {
  appConfigActions,
  errorActions,
  selectBackendVersion,
  selectErrorType,
  selectSignalRStatus,
} from '../../state';

/** Carries the configuration as it came. In the store e-mail is off, until the e-mail settings switch it on. */
export const applicationConfigLoaded = createAction<AppConfig>('session/applicationConfigLoaded');

const logContext = 'SignalR';

/**
 * A failure ends here and gives undefined, so the caller still opens the hub connection, only
 * without a known version.
 */
function* fetchBackendVersion() {
  try {
    yield* put(appConfigActions.backendVersionRequested());
    const version = yield* call(BackendVersionApi.get);
    yield* put(appConfigActions.backendVersionSucceeded(version));
    return version;
  } catch (error) {
    appLogger.error({ logContext, message: 'Error fetching backend version', contents: error });
    yield* put(appConfigActions.backendVersionFailed());
    return undefined;
  }
}

/**
 * The session id must exist by now: requireSessionId runs inside the try, and if it throws, the
 * load ends as failed.
 */
export function* loadApplicationConfig(handlers: readonly HubHandlers[]) {
  try {
    const appConfig = yield* call(AppConfigApi.get);
    yield* put(appConfigActions.appConfigSucceeded({ ...appConfig, emailEnabled: false }));
    const sessionId = requireSessionId();
    const signalRUrl = getCookie(sessionCookieNames.signalRUrl) ?? '';
    const backendVersion = yield* call(fetchBackendVersion);
    // Comes before applicationConfigLoaded, so whoever waits for that action finds the manager
    // already initialised.
    SignalRManager.initialise({ sessionId, signalRUrl, appConfig, backendVersion, handlers });
    yield* put(applicationConfigLoaded(appConfig));
    appLogger.setLogLevels(appConfig.logLevels);
  } catch (error) {
    appLogger.error({ logContext, message: 'Error fetching application configuration', contents: error });
    yield* put(appConfigActions.appConfigFailed());
  }
}

/** Without a configuration no hub opens, and the agent would wait for work in vain. */
export function* loadApplicationConfigAgain() {
  yield* put(errorActions.showNoConnectionError({ type: 'noSignalRConnection' }));
  const { isDue } = yield* race({
    isDue: delay(defaultAppConfig.signalrReconnectTime),
    loaded: take(applicationConfigLoaded),
  });
  // If another load succeeds during the delay, `loaded` wins, isDue is undefined and no second
  // request goes out. Otherwise this asks for a load and waits, without a time limit, until one
  // succeeds.
  if (isDue) {
    yield* put(appConfigActions.appConfigRequested());
    yield* take(applicationConfigLoaded);
  }
  // A hub that is yet to connect takes the error back itself.
  const { status } = yield* select(selectSignalRStatus);
  if (status === SignalRConnectionStatus.connected) yield* put(errorActions.hideNoConnectionError());
}

export function* recoverConnection() {
  try {
    // Without an error there is nothing to recover, and no ping is sent.
    if (!(yield* select(selectErrorType))) return;
    yield* put(errorActions.resetError());
    const { status } = yield* select(selectSignalRStatus);
    // The reset also wiped an error about the hub, so it is shown again while the hub is not
    // connected.
    if (status !== SignalRConnectionStatus.connected)
      yield* put(errorActions.showNoConnectionError({ type: 'noSignalRConnection' }));
    yield* call(keepAlivePing, yield* select(selectBackendVersion));
  } catch (error) {
    appLogger.error({ logContext, message: 'Error pinging SignalR', contents: error });
  }
}
