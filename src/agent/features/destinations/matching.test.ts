/*
 * Checks matchDestination against a table of search texts, each split by searchWordsOf first. The
 * fixtures overlap on purpose in digits and words, so that a case shows which number or field
 * wins. An expected object lists just the properties that matter to its case; undefined means that
 * the destination must not be found.
 */
import { expect, test } from 'vitest';
import type { Destination } from '../../model';
import { matchDestination, searchWordsOf } from './matching';

/**
 * The digits 417 occur in the mobile, landline and extension alike, so searching for them shows
 * which type is preferred.
 */
const mobile = { type: 'mobile', value: '417' };
const landline = { type: 'landline', value: '+1 (202) 555-0417' };
const extension = { type: 'extension', value: '4170' };
const dotted = { type: 'mobile', value: '06.95.16.77.17' };

/**
 * "Billing" is in both title and department, which lets a case prove that the title ranks higher.
 */
const contact: Destination = {
  id: 'zoe',
  name: 'Zoë Lindqvist',
  destinationType: 'Company',
  numbers: [mobile, landline, extension],
  title: 'Billing lead',
  department: 'Billing and returns',
  location: 'Leeds',
  emailAddress: 'zl@halden.example',
};
/**
 * Has a number of its own and one from a contact. Without mergedWithContact, the latter must stay
 * out of the search.
 */
const agent: Destination = {
  id: 'a',
  name: '𠮷田 Ken',
  destinationType: 'Agents',
  number: '5501',
  teamName: 'Billing',
  numbers: [mobile],
};
/**
 * Its number equals its id, yet a search for 301 finds nothing, since the numbers of IVRs aren't
 * searched.
 */
const ivr: Destination = { id: '301', name: 'Card payment', destinationType: 'IVR', number: '301' };

// For the pairs, the landline reads 12025550417 without punctuation. 20, 25, 55, 04, 17 occur
// there in that order; with 17 before 04 each pair still occurs, but the order fails.
test.each<[string, string, Destination, object | undefined]>([
  ['the name alone', ' LINDQ ', contact, { categoryName: 'OnlyDisplayName', isMatchedByDisplayName: true }],
  [
    'a name and digits',
    'zoë 170',
    contact,
    { categoryName: 'PhoneNumber', phone: extension, isMatchedByDisplayName: true },
  ],
  [
    'an extension before an equal mobile',
    '417',
    contact,
    { phone: extension, type: 'partial', isMatchedByDisplayName: false },
  ],
  ['a number without its punctuation', '+12025550417', contact, { phone: landline, type: 'full' }],
  ['the best field of any word', 'leeds billing', contact, { categoryName: 'JobTitle', value: 'Billing lead' }],
  ['the first word of two in one field', '202 4170', contact, { phone: landline }],
  ["pairs of a stranger's number", '20 25 55 17 04', contact, undefined],
  ['pairs of a number', '20 25 55 04 17', contact, { phone: landline }],
  ['pairs of a number with dots', '06 95 16 77 17', { ...contact, numbers: [dotted] }, { phone: dotted }],
  ['a number with a zero that is not written everywhere', '+1 (0)202 555 0417', contact, { phone: landline }],
  ['a department', 'returns', contact, { categoryName: 'Department' }],
  ['words around an underscore', 'halden_example', contact, { categoryName: 'Email' }],
  ['a word that is nowhere', 'zoë denver', contact, undefined],
  ['punctuation only', '+-(', contact, undefined],
  ['a team', 'bill', agent, { categoryName: 'TeamName', value: 'Billing' }],
  ['a letter beyond the basic plane', '𠮷', agent, { categoryName: 'OnlyDisplayName' }],
  ["an agent's own number", '5501', agent, { phone: { type: 'landline', value: '5501' }, type: 'full' }],
  ["a contact's number of an agent who isn't merged", '417', agent, undefined],
  ["a contact's number of a merged agent", '417', { ...agent, mergedWithContact: true }, { phone: mobile }],
  ["an IVR's number", '301', ivr, undefined],
])('searching for %s', (_case, text, destination, expected) => {
  const match = matchDestination(destination, searchWordsOf(text));
  // A missing match has no properties to compare, so it needs an assertion of its own.
  if (expected) expect(match).toMatchObject(expected);
  else expect(match).toBeUndefined();
});
