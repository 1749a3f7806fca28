/*
 * Sagas that load destinations from the phonebook, the backend and the host, and pass them on
 * through mergeDestinations. A backend load reports that it was requested, then either stores its
 * result and merges it or reports failure. That final report matters, because the list shows its
 * loader while a source is loading.
 */
import { call, put, select, take } from 'typed-redux-saga';
import { CallControlApi, QueuesApi } from '../../backend';
import { requireSessionId } from '../../model';
import {
  callDestinationsActions as actions,
  asCompanyContacts,
  callTransferActions,
  selectKessaInterop,
  selectPhonebook,
} from '../../state';
import { destinationsLog } from './log';

/**
 * Calling this does nothing by itself; the caller has to yield* the result.
 */
const markTransferInError = () => put(callTransferActions.setIsCallTransferInError(true));

export function* addPhonebookToDestinations() {
  try {
    // After a failed load the store keeps the phonebook that it had.
    if ((yield* select(selectPhonebook)).isLoading)
      yield* take([actions.setPhoneBookSucceeded.type, actions.setPhoneBookFailed.type]);
    // Selected anew, because the phonebook read before the wait predates the load.
    yield* put(actions.mergeDestinations({ destinations: (yield* select(selectPhonebook)).value }));
    destinationsLog.info('Adding phonebook contacts to destinations list');
  } catch (error) {
    destinationsLog.error('Error in phonebook contacts to destinations list', error);
    yield* markTransferInError();
  }
}

export function* fetchAgents() {
  try {
    destinationsLog.info('Fetching agents');
    yield* put(actions.setAgentsRequested());
    // The session id is fetched inside the try, so a missing session that throws ends in
    // setAgentsFailed as well and doesn't leave the request open.
    const { agents, destinations } = yield* call(CallControlApi.getAvailableAgents, requireSessionId());
    yield* put(actions.setAgentsSucceeded(agents));
    yield* put(actions.mergeDestinations({ destinations }));
    destinationsLog.info(
      'fetchAgents successfully fetched agents and add agents.destinations to the destinations list',
    );
  } catch (error) {
    destinationsLog.error('Error in fetchAgents', error);
    yield* put(actions.setAgentsFailed());
    yield* markTransferInError();
  }
}

/**
 * Follows the same order as fetchAgents, but one list serves both the IVR store and the merge.
 */
export function* fetchSecondLevelIvrs() {
  try {
    destinationsLog.info('Fetching IVRs');
    yield* put(actions.setSecondLevelIvrsRequested());
    const { destinations } = yield* call(CallControlApi.getSecondLevelIvrs, requireSessionId());
    yield* put(actions.setSecondLevelIvrsSucceeded(destinations));
    yield* put(actions.mergeDestinations({ destinations }));
    destinationsLog.info('Adding IVRs to destination');
  } catch (error) {
    destinationsLog.error('Error in fetchSecondLevelIvrs', error);
    yield* put(actions.setSecondLevelIvrsFailed());
    yield* markTransferInError();
  }
}

export function* fetchQueues() {
  try {
    destinationsLog.info('Fetching queues');
    yield* put(actions.setQueuesDirectoryRequested());
    const { destinations } = yield* call(QueuesApi.get, requireSessionId());
    yield* put(actions.setQueuesDirectorySucceeded(destinations));
    // The directory keeps all queues, while just those of type 'Voice' become destinations.
    const voiceQueues = destinations.filter(({ queueType }) => queueType === 'Voice');
    yield* put(actions.mergeDestinations({ destinations: voiceQueues }));
    destinationsLog.info('Queues added to destinations');
  } catch (error) {
    destinationsLog.error('Error in fetchQueues', error);
    // A failure here doesn't put the transfer in error, unlike that of the other loads.
    yield* put(actions.setQueuesDirectoryFailed());
  }
}

/**
 * Merely marks the contacts as requested; reading them is left to getMirrowContacts.
 */
export function* requestHostContacts() {
  destinationsLog.info('Fetching Mirrow contacts');
  yield* put(actions.setMirrowContactsRequested());
}

export function* getMirrowContacts() {
  try {
    const host = yield* select(selectKessaInterop);
    // The host hands over its contacts synchronously, so there is no call to wait for. As isUpdate
    // is false, mergeHostContacts won't skip sorting.
    yield* put(actions.setMirrowContactsSucceeded({ contacts: host.getContacts(), isUpdate: false }));
  } catch (error) {
    destinationsLog.error('Error in getMirrowContacts', error);
    yield* put(actions.setMirrowContactsFailed());
    yield* markTransferInError();
  }
}

/**
 * Takes the payload of the success action, so a first load and a later update share this path. An
 * update passes skipSort as true.
 */
export function* mergeHostContacts({ payload }: ReturnType<typeof actions.setMirrowContactsSucceeded>) {
  const destinations = asCompanyContacts(payload.contacts);
  yield* put(actions.mergeDestinations({ destinations, skipSort: payload.isUpdate }));
}
