import { all, call } from 'typed-redux-saga';
import { addPhonebookToDestinations, fetchAgents, fetchSecondLevelIvrs, requestHostContacts } from './sources';

function* loadPeople() {
  yield* call(fetchAgents);
  yield* call(requestHostContacts);
}

/** All that a call can be handed to or joined by, but the queues. */
export function* loadCallDestinations() {
  yield* all([call(addPhonebookToDestinations), call(fetchSecondLevelIvrs), call(loadPeople)]);
}
