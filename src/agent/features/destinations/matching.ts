/*
 * Decides whether a destination fits a search text, and which field explains it best. The text is
 * split into lower-case words, and each must occur in the name or in one of the searched fields.
 * For each word the matchers run from best to worst and the first hit counts; across words the hit
 * of the best rank is kept. The name is tracked apart, as a hit there is reported alongside any
 * field.
 */
import {
  containsIgnoreCase,
  type Destination,
  type DestinationNumber,
  isAgentDestination,
  isCompanyOrContactCenterDestination,
  isConferenceMember,
  isMergedWithContact,
  normalizeForSearch,
} from '../../model';
import type { SearchMatch } from '../../state';

type FieldMatch = Omit<SearchMatch, 'isMatchedByDisplayName'>;
type Matcher = (destination: Destination, word: string, phoneNumber: RegExp) => FieldMatch | undefined;

/**
 * The u flag is needed for \p and for letters beyond the basic plane. Anything else separates
 * words: 'halden_example' gives two.
 */
const searchWordPattern = /[\p{L}\p{N}]+/gu;

const phoneTypePriority: Record<string, number> = { extension: 20, landline: 10, mobile: 0 };
const priorityOf = ({ type }: DestinationNumber) => phoneTypePriority[type] ?? 0;

export function searchWordsOf(text: string): string[] {
  return text.toLowerCase().match(searchWordPattern) ?? [];
}

/**
 * Short groups of digits are in many numbers. Those of a text that is nothing but a phone number must stand in one, in
 * their order. A single digit may be "(0)" or a country's code, which are not written everywhere.
 */
function phoneNumberIn(words: string[]): RegExp {
  // '20 25 55 04 17' becomes /20.*25.*55.*04.*17/. In '202 4170' no group is shorter than three,
  // so the pattern is empty, fits any number, and the words may hit different ones. Joining needs
  // no escaping because the words are digits here.
  const isPhoneNumber = words.every((word) => /^\d+$/.test(word)) && words.some(({ length }) => length < 3);
  return new RegExp(isPhoneNumber ? words.filter(({ length }) => length > 1).join('.*') : '');
}

/**
 * The merged check comes first, since a merged agent would otherwise lose the contact's numbers.
 * Kinds that pass none of the checks, such as an IVR, have no searchable number.
 */
function numbersOf(destination: Destination): DestinationNumber[] {
  const { numbers = [], number } = destination;
  const landline = number ? [{ type: 'landline', value: number }] : [];
  if (isMergedWithContact(destination)) return [...numbers, ...landline];
  if (isCompanyOrContactCenterDestination(destination)) return numbers;
  return isAgentDestination(destination) || isConferenceMember(destination) ? landline : [];
}

/**
 * The number must contain this word and also fit the pattern of the whole text. Among those left,
 * an extension beats a landline and a landline a mobile; equals keep their order. Sorting acts on
 * the filtered copy, not on the destination's own array.
 */
const matchPhoneNumbers: Matcher = (destination, word, phoneNumber) => {
  const [phone] = numbersOf(destination)
    .filter(({ value }) => {
      const digits = normalizeForSearch(value);
      return digits.includes(word) && phoneNumber.test(digits);
    })
    .sort((a, b) => priorityOf(b) - priorityOf(a));
  if (!phone) return undefined;
  return { categoryName: 'PhoneNumber', type: normalizeForSearch(phone.value) === word ? 'full' : 'partial', phone };
};

const matchField =
  (categoryName: SearchMatch['categoryName'], read: (destination: Destination) => string | undefined): Matcher =>
  (destination, word) => {
    const value = read(destination);
    return value && containsIgnoreCase(value, word) ? { categoryName, value } : undefined;
  };

/** The best first. */
const destinationMatchers: Matcher[] = [
  matchPhoneNumbers,
  matchField('TeamName', ({ teamName }) => teamName),
  matchField('JobTitle', ({ title }) => title),
  matchField('Department', ({ department }) => department),
  matchField('Location', ({ location }) => location),
  matchField('Email', ({ emailAddress }) => emailAddress),
];

/**
 * The rank is the matcher's position in the list, so reordering the list changes which field is
 * reported.
 */
function matchWord(destination: Destination, word: string, phoneNumber: RegExp) {
  let rank = 0;
  for (const matcher of destinationMatchers) {
    const match = matcher(destination, word, phoneNumber);
    if (match) return { match, rank };
    rank++;
  }
}

/** Every word must be found somewhere. The result names the best field that any word hit. */
export function matchDestination(destination: Destination, words: string[]): SearchMatch | undefined {
  const phoneNumber = phoneNumberIn(words);
  let best: ReturnType<typeof matchWord>;
  let isMatchedByDisplayName = false;
  for (const word of words) {
    const found = matchWord(destination, word, phoneNumber);
    const isInName = containsIgnoreCase(destination.name ?? '', word);
    if (!found && !isInName) return undefined;
    // With equal ranks the earlier word stays: '202 4170' reports the landline hit by 202.
    if (found && (!best || found.rank < best.rank)) best = found;
    isMatchedByDisplayName ||= isInName;
  }
  if (best) return { ...best.match, isMatchedByDisplayName };
  // Reached without a name hit when there were no words at all, so a text of punctuation finds
  // nothing.
  return isMatchedByDisplayName ? { categoryName: 'OnlyDisplayName', isMatchedByDisplayName } : undefined;
}
