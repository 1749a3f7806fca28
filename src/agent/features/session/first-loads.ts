/*
 * Loads the personal settings once per call and the phonebook again and again. Both report
 * requested, succeeded or failed to the store and keep their errors to themselves, so a failed
 * load does not end the caller.
 */
import { call, delay, put } from 'typed-redux-saga';
import { PersonalSettingsApi, PhonebookApi } from '../../backend';
import { appLogger, requireSessionId } from '../../model';
import { callDestinationsActions, personalSettingsActions } from '../../state';

const phonebookIntervalMs = 300_000;

export function* getPersonalSettings() {
  const logContext = 'Settings';
  try {
    appLogger.info({ logContext, message: 'Getting personal settings' });
    yield* put(personalSettingsActions.setPersonalSettingsRequested());
    // A missing session id throws inside the try and so ends as a failed load.
    const settings = yield* call(PersonalSettingsApi.get, requireSessionId());
    yield* put(personalSettingsActions.setPersonalSettingsSucceeded(settings));
    appLogger.info({ logContext, message: 'Got personal settings' });
  } catch (error) {
    appLogger.error({ logContext, message: 'Error in getPersonalSettings', contents: error });
    yield* put(personalSettingsActions.setPersonalSettingsFailed());
  }
}

function* getPhonebook() {
  const logContext = 'Destinations';
  try {
    appLogger.info({ logContext, message: 'Fetching phonebook' });
    const sessionId = requireSessionId();
    yield* put(callDestinationsActions.setPhoneBookRequested());
    yield* put(callDestinationsActions.setPhoneBookSucceeded(yield* call(PhonebookApi.get, sessionId)));
  } catch (error) {
    appLogger.info({ logContext, message: 'Error getting phonebook in makeApiCall', contents: error });
    yield* put(callDestinationsActions.setPhoneBookFailed());
  }
}

/**
 * Never returns, so it has to run as a task of its own. The pause of 300,000 ms, five minutes,
 * starts after a load has ended: loads do not overlap, and a slow one moves the next one back. A
 * failed load is tried again after the same pause.
 */
export function* phonebookLooper() {
  while (true) {
    yield* call(getPhonebook);
    yield* delay(phonebookIntervalMs);
  }
}
