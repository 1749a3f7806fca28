/*
 * Sagas that narrow the destinations in two steps: the type filter stores a shorter list, and the
 * search then looks for matches within the filtered one and stores them by destination key. A
 * third saga resets the filter state once no destination is chosen. Errors are caught and logged
 * in each, so they don't reach whatever started it.
 */
import { put, select } from 'typed-redux-saga';
import { CONFERENCE_DESTINATION_TYPES, type Destination, getDestinationKey } from '../../model';
import {
  callDestinationsActions as actions,
  type DestinationFilterType,
  type RootState,
  type SearchMatch,
  selectCallMembers,
  selectDestinationFilterType,
  selectDestinationSearchText,
  selectDestinations,
  selectFilteredDestinations,
  selectIsSearching,
  selectSearchTextMatches,
  selectSelectedAutomatedDestination,
  selectSelectedDestination,
} from '../../state';
import { destinationsLog } from './log';
import { matchDestination, searchWordsOf } from './matching';

/**
 * 'All' returns the very same array, and 'ALL_CONFERENCE' stands for a set of types. Any other
 * filter is itself a destinationType and is compared as it is.
 */
function ofType(destinations: Destination[], type: DestinationFilterType): Destination[] {
  if (type === 'All') return destinations;
  const types = type === 'ALL_CONFERENCE' ? CONFERENCE_DESTINATION_TYPES : [type];
  return destinations.filter(({ destinationType }) => types.includes(destinationType));
}

export function* applyTypeFilter() {
  try {
    yield* put(actions.setIsFiltering(true));
    const type = yield* select(selectDestinationFilterType);
    yield* put(actions.setFilteredDestinations(ofType(yield* select(selectDestinations), type)));
    destinationsLog.info('applyTypeFilter filtered destinations by type', { type });
  } catch (error) {
    destinationsLog.error('Error in applyTypeFilter', error);
  } finally {
    // Placed in finally so that the flag falls after a failure or a cancellation too.
    yield* put(actions.setIsFiltering(false));
  }
}

function findMatches(state: RootState): Record<string, SearchMatch> {
  const words = searchWordsOf(selectDestinationSearchText(state));
  // Those already on the call are left out of the results. A member without an id adds false to
  // the set, which no key equals.
  const onCall = new Set(selectCallMembers(state).map((member) => 'id' in member && member.id));
  const matches = new Map<string, SearchMatch>();
  for (const destination of selectFilteredDestinations(state)) {
    const key = getDestinationKey(destination);
    const match = !onCall.has(key) && matchDestination(destination, words);
    if (match) matches.set(key, match);
  }
  // Frozen, so that the store doesn't walk through thousands of matches to freeze each.
  return Object.freeze(Object.fromEntries(matches));
}

export function* handleDestinationsChange() {
  try {
    if (yield* select(selectIsSearching)) {
      // Passing findMatches to select gives it one state, so the text, call members and
      // destinations it reads belong together.
      yield* put(actions.setSearchTextMatches(yield* select(findMatches)));
      const searchText = yield* select(selectDestinationSearchText);
      destinationsLog.info('handleDestinationsChange filtered destinations by search text', { searchText });
    } else if (Object.keys(yield* select(selectSearchTextMatches)).length > 0) {
      yield* put(actions.setSearchTextMatches({}));
    }
  } catch (error) {
    destinationsLog.error('Error in handleDestinationsChange', error);
  }
}

export function* changeDestination() {
  try {
    // The automated destination is consulted only if no ordinary one is selected; the reset needs
    // both to be absent.
    const choice = (yield* select(selectSelectedDestination)) ?? (yield* select(selectSelectedAutomatedDestination));
    if (!choice) yield* put(actions.clearDestinationsFilterState());
  } catch (error) {
    destinationsLog.error('Error in changeDestination', error);
  }
}
