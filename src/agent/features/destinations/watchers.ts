/*
 * Maps actions on the destination list to the workers that answer them. One merge of destinations
 * starts two workers, the collecting of presences and the type filter. The visible company
 * contacts go to the host, which is told to stop listening when the list's state is cleared.
 */
import { hostInteropBridge } from '../../host';
import { callDestinationsActions as actions, chatsActions, every, latest } from '../../state';
import { applyTypeFilter, changeDestination, handleDestinationsChange } from './narrowing';
import { collectDestinationPresences } from './presences';
import { fetchAgents, getMirrowContacts, mergeHostContacts } from './sources';

/**
 * A change of the visible company destinations without a payload counts as an empty list.
 */
export const destinationWatchers = [
  every(actions.setMirrowContactsRequested, getMirrowContacts),
  every(actions.setMirrowContactsSucceeded, mergeHostContacts),
  every(actions.mergeDestinations, collectDestinationPresences),
  latest(
    [actions.setVisibleDestinationType, actions.mergeDestinations, actions.clearDestinationsFilterState],
    applyTypeFilter,
  ),
  latest([actions.setFilteredDestinations, actions.setSearchText, actions.resetSelected], handleDestinationsChange),
  every([actions.setSelected, actions.setSelectedAutomatedDestination], changeDestination),
  latest(actions.setVisibleCompanyDestinations, ({ payload = [] }) =>
    hostInteropBridge.startListeningMirrowContacts(payload),
  ),
  latest(actions.clearDestinationsState, () => hostInteropBridge.stopListeningMirrowContacts()),
  latest(chatsActions.openAgentList, fetchAgents),
];
