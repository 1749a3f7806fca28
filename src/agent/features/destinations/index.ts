export { loadCallDestinations } from './call-destinations';
export { selectCallerIdInForce } from './caller-id-selector';
export { setCallerIds } from './caller-ids';
export { DestinationPicker } from './destination-picker';
export { DestinationAvatar } from './item/avatar';
export { DestinationItem } from './item/destination-item';
export { PresenceBadge } from './item/presence-badge';
export { destinationsLog } from './log';
export {
  addPhonebookToDestinations,
  fetchAgents,
  fetchQueues,
  fetchSecondLevelIvrs,
  requestHostContacts,
} from './sources';
export { destinationWatchers } from './watchers';
