/*
 * Builds a phonebook of any requested length. The known colleagues take the first places, and
 * every later place gets a person computed from its index alone, so the same count gives the same
 * names, numbers and ids each time.
 */
import type { BackendPhonebookRow } from '#shared/contact-center/directory';
import type { Contact } from '#shared/service-api/records';
import { people } from '../../accounts/people';

const colleagues = [people.amara, people.elena, people.kenji, people.pieter];

// The lengths share no factor, so that a name recurs only after all pairs.
const firstNames = 'Beatriz Callum Dalia Emeka Freya Gustav Hana Idris Jolene Lars Mirela Niall Odile'.split(' ');
const lastNames = 'Achterberg Bellamy Corvin Dunmore Eskola Fairlie Gallardo Holloway Ivesen Jarvik Kowal'.split(' ');
const titles = ['Field engineer', 'Account manager', 'Billing specialist', 'Dispatcher', 'Returns coordinator'];
const locations = ['Leeds', 'Rotterdam', 'Denver'];

/**
 * The first word of the display name becomes the first name and the rest the last name, which is
 * empty for a one-word name.
 */
function colleagueRow({ id, displayName, jobTitle, email, phoneNumber }: Contact): BackendPhonebookRow {
  const [firstName, ...lastName] = displayName.split(' ');
  return {
    id: `phonebook-${id}`,
    firstName,
    lastName: lastName.join(' '),
    title: jobTitle,
    location: 'Head office',
    mailbox: email ?? undefined,
    extension: phoneNumber.slice(-3),
    did: phoneNumber,
  };
}

function madeUpRow(index: number): BackendPhonebookRow {
  const of = (values: string[]) => values[index % values.length];
  // Only the lines 0100 to 0199 of an area belong to nobody.
  const line = `${300 + Math.floor(index / 100)} 555 0${100 + (index % 100)}`;
  return {
    id: `phonebook-${index}`,
    firstName: of(firstNames),
    lastName: of(lastNames),
    title: of(titles),
    location: of(locations),
    extension: String(2000 + index),
    did: `+1 ${line}`,
    mobilePhoneNo: index % 2 ? undefined : `+44 7700 900${String(index % 1000).padStart(3, '0')}`,
  };
}

export function phonebookOf(count: number): BackendPhonebookRow[] {
  return Array.from({ length: count }, (_, index) => {
    const colleague = colleagues[index];
    // Past the end of the colleagues the lookup gives undefined, so made-up rows start at index 4.
    return colleague ? colleagueRow(colleague) : madeUpRow(index);
  });
}
