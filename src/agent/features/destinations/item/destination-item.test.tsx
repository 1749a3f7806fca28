/*
 * Checks the text of a destination row against a real store: which second line appears for each
 * kind of destination, search and feature, what is marked in it, and how a presence is worded. The
 * matches come from the real matching code, so these tests also depend on that.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { Destination } from '../../../model';
import { callDestinationsActions as actions, type HostFeature } from '../../../state';
import { byId, renderView } from '../../../testing/render-view';
import { matchDestination, searchWordsOf } from '../matching';
import { DestinationItem } from './destination-item';

/**
 * The name holds tags and pattern signs to show that both stay plain text. The id and imUserId
 * differ, so a lookup under the wrong key would show up.
 */
const contact: Destination = {
  id: 'row',
  imUserId: 'zoe',
  name: 'Zoë <b>Maria</b> Lind (C++)',
  destinationType: 'Company',
  numbers: [{ type: 'mobile', value: '+44 (7700) 900-417' }],
  title: 'Billing lead',
  location: 'Leeds',
};
/**
 * Has neither details nor an imUserId, so its match is stored under 'row' and the fallbacks come
 * into play.
 */
const agent: Destination = { id: 'row', name: 'Ken', destinationType: 'Agents', teamName: 'Billing' };

/**
 * Fills the store before the first render. The search text goes in untrimmed, and at most one
 * feature is on.
 */
function renderRow(destination: Destination, searchText = '', feature?: HostFeature) {
  const match = matchDestination(destination, searchWordsOf(searchText));
  // Without a match the map stays empty, which the row takes as "not searched".
  const matches = match ? { [destination.imUserId ?? destination.id]: match } : {};
  return renderView(<DestinationItem destination={destination} />, {
    before: [actions.setSearchText(searchText), actions.setSearchTextMatches(matches)],
    interop: { isFeatureEnabled: (name) => name === feature },
  });
}

/**
 * Looks only inside the row. The text of neighbouring elements is joined without a space, hence
 * 'Billing leadLeeds' for a title and a location.
 */
const textsOf = (selector: string) => [...byId('row').querySelectorAll(selector)].map(({ textContent }) => textContent);

// After the case name come the destination, the search text, the feature, the expected second line
// and the marked pieces. 'le' is found in 'lead' and in 'Leeds', and each piece keeps its own
// capitals.
test.each<[string, Destination, string, HostFeature | undefined, string[], string[]]>([
  ['a queue', { id: 'row', name: 'Sales', destinationType: 'Queues' }, '', undefined, ['Queue'], []],
  ['a contact', contact, '', undefined, ['Billing lead'], []],
  ['a contact with details', contact, '', 'destinationListMultiFields', ['Billing leadLeeds'], []],
  ['an agent who has no details', agent, '', 'destinationListMultiFields', ['Billing'], []],
  ['a team that was found', agent, 'bill ', undefined, ['Team: Billing'], ['Bill']],
  ['a number that was found', contact, '7700 900', undefined, ['Mobile: +447700900417'], ['7700900']],
  ['a name with signs of a pattern', contact, 'lind (c++', undefined, ['Billing lead'], ['Lind (C++']],
  ['details that were found', contact, 'le', 'destinationSearchMultiFields', ['Billing leadLeeds'], ['le', 'Le']],
  ['no details to be found', agent, 'bill', 'destinationSearchMultiFields', [], []],
])('the second line of %s', (_case, destination, searchText, feature, line, marked) => {
  renderRow(destination, searchText, feature);
  expect(textsOf('[data-qa="primary-info"]')).toEqual([destination.name]);
  // Compares the whole list, so an empty expectation proves that the element is absent, not just
  // blank.
  expect(textsOf('[data-qa="secondary-info"]')).toEqual(line);
  expect(textsOf('mark')).toEqual(marked);
});

test('the presence is put into words once it is known', () => {
  const { dispatch } = renderRow(contact);
  const presence = () => [
    screen.getByTestId('presence-status').dataset.status,
    ...textsOf('[data-qa$="presence-status"]'),
  ];
  // Before a presence arrives only the badge reports a status; the text element does not exist
  // yet.
  expect(presence()).toEqual(['unknown']);
  dispatch(actions.updatePresences({ zoe: { status: 'dnd' } }));
  expect(presence()).toEqual(['dnd', 'Do not disturb']);
  // A status that is no word of the table stays on the badge, but its text is empty.
  dispatch(actions.updatePresences({ zoe: { status: 'formatString' } }));
  expect(presence()).toEqual(['formatString', '']);
});
