/*
 * Reads the destinations slice for the views. Most selectors return a stored field as it is; the
 * central one, `selectVisibleDestinations`, combines the filtered list, the search matches and the
 * search state into what is shown.
 */
import { createSelector } from '@reduxjs/toolkit';
import { getDestinationKey, type Presence } from '../model';
import type { RootState } from './root';

export const selectDestinations = (state: RootState) => state.destinations.destinations;
export const selectFilteredDestinations = (state: RootState) => state.destinations.filteredDestinations;
export const selectCallMembers = (state: RootState) => state.destinations.callMembers;
export const selectPhonebook = (state: RootState) => state.destinations.phonebook;
export const selectSearchTextMatches = (state: RootState) => state.destinations.searchTextMatches;
export const selectIsFiltering = (state: RootState) => state.destinations.filter.isFiltering;
export const selectDestinationFilterType = (state: RootState) => state.destinations.filter.type;
export const selectDestinationSearchText = (state: RootState) => state.destinations.filter.searchText;
export const selectSelectedDestination = (state: RootState) => state.destinations.selected;
export const selectSelectedAutomatedDestination = (state: RootState) => state.destinations.selectedAutomatedDestination;
/**
 * A search needs at least two characters and no selected contact: "z" leaves the list whole, "zo"
 * narrows it. Spaces count, since the text isn't trimmed.
 */
export const selectIsSearching = (state: RootState) =>
  !selectSelectedDestination(state)?.contact && selectDestinationSearchText(state).length >= 2;

export const selectDestinationByKey = (key: string) => (state: RootState) =>
  selectDestinations(state).find((destination) => getDestinationKey(destination) === key);

/**
 * One shared object, so that repeated lookups of an unknown key return the same reference and
 * don't look like a change to subscribers.
 */
const unknownPresence: Presence = { status: 'unknown' };

export const selectPresenceByKey = (state: RootState, key: string) =>
  state.destinations.presences[key] ?? unknownPresence;

/**
 * Memoised, because filtering builds a new array each time it runs. A destination without an entry
 * of its own in the matches is left out during a search.
 */
export const selectVisibleDestinations = createSelector(
  [selectFilteredDestinations, selectSearchTextMatches, selectIsSearching],
  (destinations, matches, isSearching) =>
    isSearching
      ? destinations.filter((destination) => Object.hasOwn(matches, getDestinationKey(destination)))
      : destinations,
);
