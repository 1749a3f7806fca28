export { setCallerIds } from './caller-ids';
export {
  addPhonebookToDestinations,
  fetchAgents,
  fetchQueues,
  fetchSecondLevelIvrs,
  requestHostContacts,
} from './sources';
export { destinationWatchers } from './watchers';
