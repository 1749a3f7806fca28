/*
 * Holds the people, queues and other places a call can go to, along with the filter, the search
 * matches, the selection and the presences. Directories are fetched into request states of their
 * own, while `mergeDestinations` builds the common list, in which an agent and the contact of the
 * same person become one entry. Entries are identified by `getDestinationKey`, both there and in
 * the search matches. The selection holds its own contact object, so new host contacts have to be
 * carried over to it separately.
 */
import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { deepEqual } from '#shared/values/deep-equal';
import {
  appendContactProperties,
  type Caller,
  type ConferenceMember,
  type Destination,
  type DestinationNumber,
  type DestinationType,
  getDestinationKey,
  type HostContact,
  indexDestinations,
  isAgentDestination,
  isCompanyOrContactCenterDestination,
  mergeContactsIntoDestinations,
  type Presence,
  type SelectedDestination,
} from '../model';
import { setterFor, signal } from './reducers';
import { failed, loading, markFailed, markLoading, type RequestState, settled } from './requests';

export type DestinationFilterType = 'All' | 'ALL_CONFERENCE' | DestinationType;

export interface SearchMatch {
  isMatchedByDisplayName: boolean;
  categoryName: 'PhoneNumber' | 'TeamName' | 'JobTitle' | 'Department' | 'Location' | 'Email' | 'OnlyDisplayName';
  type?: 'full' | 'partial';
  phone?: DestinationNumber;
  value?: string;
}

export interface DestinationsState {
  filter: { isFiltering: boolean; searchText: string; type: DestinationFilterType };
  destinations: Destination[];
  callMembers: (Caller | ConferenceMember)[];
  filteredDestinations: Destination[];
  secondLevelIvrs: RequestState<Destination[]>;
  phonebook: RequestState<Destination[]>;
  agents: RequestState<Destination[]>;
  queuesDirectory: RequestState<Destination[]>;
  mirrowContacts: RequestState<Destination[]>;
  selected?: SelectedDestination;
  selectedAutomatedDestination?: Destination;
  presences: Record<string, Presence>;
  /**
   * Keyed by `getDestinationKey`; the presence of a key is what counts as a match for the visible
   * list.
   */
  searchTextMatches: Record<string, SearchMatch>;
  /** The keys of the company contacts on screen. */
  visibleCompanyDestinations?: string[];
}

const initialState: DestinationsState = {
  filter: { isFiltering: false, searchText: '', type: 'All' },
  destinations: [],
  callMembers: [],
  filteredDestinations: [],
  secondLevelIvrs: settled([]),
  phonebook: settled([]),
  agents: settled([]),
  queuesDirectory: settled([]),
  mirrowContacts: settled([]),
  presences: {},
  searchTextMatches: {},
};

const set = setterFor<DestinationsState>();

/** Of the same key. A row of the phonebook may have the person's id as its own. */
const joined = (agent: Destination, contact: Destination) =>
  appendContactProperties(agent, { ...contact, imUserId: agent.imUserId });

/**
 * Decides what a key holds after a merge. An agent and a company or contact center entry are
 * joined with the agent as the base, whichever of them came first. In other cases the incoming
 * entry replaces the stored one whole.
 */
function merged(stored: Destination | undefined, incoming: Destination): Destination {
  if (!stored) return incoming;
  if (isAgentDestination(stored) && isCompanyOrContactCenterDestination(incoming)) return joined(stored, incoming);
  if (isAgentDestination(incoming) && isCompanyOrContactCenterDestination(stored)) return joined(incoming, stored);
  return incoming;
}

export function asCompanyContacts(contacts: HostContact[]): Destination[] {
  // Only the first contact is checked, so the list must be of one kind throughout. An empty list
  // is returned as it is.
  const isRenamed = contacts[0]?.destinationType === 'Mirrow';
  return (
    isRenamed ? contacts.map((contact) => ({ ...contact, destinationType: 'Company' })) : contacts
  ) as Destination[];
}

/**
 * Brings the selected contact up to date with the host's data while keeping what belongs to the
 * selection: its type, and the numbers if it is an agent. For example, a selected agent with
 * extension 7 takes over the title "Lead" from the host but still has extension 7 and the type
 * "Agents". Its status survives only while it is marked available.
 */
function refreshSelected(selected: SelectedDestination, contacts: Destination[]): void {
  const old = selected.contact;
  // A contact without an `imUserId` is skipped, as comparing undefined with undefined would pick
  // an unrelated person who has none either.
  const contact = old?.imUserId && contacts.find(({ imUserId }) => imUserId === old.imUserId);
  if (!contact) return;
  const refreshed = {
    ...old,
    ...contact,
    numbers: isAgentDestination(old) ? old.numbers : contact.numbers,
    destinationType: old.destinationType,
    status: old.available ? old.status : undefined,
  };
  // An unchanged contact keeps its reference, so subscribers to the selection aren't woken by a
  // refresh that brings nothing new.
  if (!deepEqual(refreshed, old)) selected.contact = refreshed;
}

/**
 * Also serves directly as the reducer of `clearSelectedDestinationsState`, so it has to work by
 * changing the draft it is given.
 */
function clearSelections(state: DestinationsState): void {
  state.selected = undefined;
  state.selectedAutomatedDestination = undefined;
}

export const callDestinationsSlice = createSlice({
  name: 'callDestinations',
  initialState,
  reducers: {
    setSecondLevelIvrsRequested(state) {
      state.secondLevelIvrs = loading([]);
    },
    setSecondLevelIvrsFailed(state) {
      state.secondLevelIvrs = failed([]);
    },
    setSecondLevelIvrsSucceeded(state, { payload }: PayloadAction<Destination[]>) {
      state.secondLevelIvrs = settled(payload);
    },
    setQueuesDirectoryRequested(state) {
      state.queuesDirectory = loading([]);
    },
    setQueuesDirectoryFailed(state) {
      state.queuesDirectory = failed([]);
    },
    setQueuesDirectorySucceeded(state, { payload }: PayloadAction<Destination[]>) {
      state.queuesDirectory = settled(payload);
    },
    setAgentsRequested(state) {
      state.agents = loading([]);
    },
    setAgentsFailed(state) {
      state.agents = failed([]);
    },
    setAgentsSucceeded(state, { payload }: PayloadAction<Omit<Destination, 'destinationType'>[]>) {
      const agents = payload.map((agent): Destination => ({ ...agent, destinationType: 'Agents' }));
      // Uses the host contacts stored at this moment. Contacts that arrive later don't touch
      // `agents`, so they take effect here only when the agents are loaded again.
      state.agents = settled(mergeContactsIntoDestinations(agents, state.mirrowContacts.value));
    },
    setPhoneBookRequested(state) {
      // Marked in place, whereas the other directories are replaced by an empty list as soon as
      // they are requested.
      markLoading(state.phonebook);
    },
    setPhoneBookFailed(state) {
      markFailed(state.phonebook);
    },
    setPhoneBookSucceeded(state, { payload }: PayloadAction<Destination[]>) {
      state.phonebook = settled(payload);
    },
    setMirrowContactsRequested(state) {
      state.mirrowContacts = loading([]);
    },
    setMirrowContactsFailed(state) {
      state.mirrowContacts = failed([]);
    },
    setMirrowContactsSucceeded(state, { payload }: PayloadAction<{ contacts: HostContact[]; isUpdate: boolean }>) {
      const contacts = asCompanyContacts(payload.contacts);
      // The list replaced below isn't linked to the selection, so without this step the selected
      // contact would keep its old details.
      if (state.selected) refreshSelected(state.selected, contacts);
      state.mirrowContacts = settled(contacts);
    },
    mergeDestinations(state, { payload }: PayloadAction<{ destinations?: Destination[]; skipSort?: boolean }>) {
      if (!payload.destinations?.length) return;
      const byKey = indexDestinations(state.destinations);
      // Entries are taken one after another against the growing index, so two of the same person
      // within one payload are joined as well.
      for (const incoming of payload.destinations) {
        const key = getDestinationKey(incoming);
        byKey.set(key, merged(byKey.get(key), incoming));
      }
      // With `skipSort` this is a pure update: known entries keep their places and unknown ones
      // are dropped. Otherwise new entries are added and the list is sorted by name, where a
      // missing name counts as empty and comes first.
      state.destinations = payload.skipSort
        ? state.destinations.map((known) => byKey.get(getDestinationKey(known)) ?? known)
        : [...byKey.values()].sort((a, b) => (a.name ?? '').localeCompare(b.name ?? ''));
    },
    updatePresences({ presences }, { payload }: PayloadAction<Record<string, Presence>>) {
      for (const [key, incoming] of Object.entries(payload)) {
        const stored = presences[key];
        // A source without a priority counts as 0, and only a strictly higher stored one wins.
        // After "away" and "dnd" from rank 10, "online" from rank 0 is ignored; "dnd" did replace
        // "away", because equal ranks let the newer report through.
        const isOutranked = (stored?.sourcePriority ?? 0) > (incoming.sourcePriority ?? 0);
        if (!isOutranked && !deepEqual(stored, incoming)) presences[key] = incoming;
      }
    },
    setMembersOnCall: set('callMembers'),
    setFilteredDestinations: set('filteredDestinations'),
    setSearchText(state, { payload }: PayloadAction<string>) {
      state.filter.searchText = payload;
    },
    setVisibleDestinationType(state, { payload }: PayloadAction<DestinationFilterType>) {
      state.filter.type = payload;
    },
    setIsFiltering(state, { payload }: PayloadAction<boolean>) {
      state.filter.isFiltering = payload;
    },
    setSearchTextMatches: set('searchTextMatches'),
    setVisibleCompanyDestinations: set('visibleCompanyDestinations'),
    setSelected: set('selected'),
    resetSelected(state) {
      state.selected = undefined;
    },
    setSelectedAutomatedDestination: set('selectedAutomatedDestination'),
    resetSelectedAutomatedDestination(state) {
      state.selectedAutomatedDestination = undefined;
    },
    clearSelectedDestinationsState: clearSelections,
    // Resets type, text and selections but leaves `isFiltering` and the filtered list as they are.
    // `clearFilters` does the opposite: it resets the whole filter with its list and keeps the
    // selections.
    clearDestinationsFilterState(state) {
      state.filter.type = 'All';
      state.filter.searchText = '';
      clearSelections(state);
    },
    clearFilters(state) {
      state.filter = initialState.filter;
      state.filteredDestinations = [];
    },
    // The phonebook and the host contacts survive the reset, so they needn't be fetched again;
    // presences, matches and the merged list are lost.
    clearDestinationsState: ({ phonebook, mirrowContacts }) => ({ ...initialState, phonebook, mirrowContacts }),
    setDestinationAsUnattended(state, { payload }: PayloadAction<string>) {
      // The payload is an id; it is ignored unless that very destination is selected now.
      if (state.selectedAutomatedDestination?.id === payload) state.selectedAutomatedDestination.totalLoggedOn = 0;
    },
    receivingMirrowPresence: signal<string>(),
  },
});

export const callDestinationsActions = callDestinationsSlice.actions;
