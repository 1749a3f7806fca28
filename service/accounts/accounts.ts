/*
 * Creates the three accounts with their sample contacts, chats and voicemails. The content goes
 * through the accounts' own methods, so that order and unread counts come out as they would in
 * use. Each account holds only its own side: what the agent writes to the supervisor doesn't
 * appear in the supervisor's account.
 */
import { Account } from './account';
import { people } from './people';

export const accountNames = ['user', 'agent', 'supervisor'] as const;
export type AccountName = (typeof accountNames)[number];
export type Accounts = Record<AccountName, Account>;

/**
 * Compares with the list itself, so inherited property names such as `toString` don't pass.
 */
export function isAccountName(name: string): name is AccountName {
  return accountNames.some((known) => known === name);
}

/**
 * Relative to the moment of creation, so the samples look recent whenever the accounts are made.
 */
const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000);

/** The three differ in everything, so that what leaks from one to the next shows. Only `user` has nothing unread. */
export function createAccounts(logoUrl: string): Accounts {
  const { amara, elena, jonas, kenji, lucia, pieter, ruth } = people;

  const user = new Account(people.user, [amara, elena, jonas, kenji, lucia, pieter, ruth]);
  user.logoUrl = logoUrl;
  // Messages must be added from oldest to newest: `addMessage` orders by call, not by `sentAt`.
  // Amara comes last and so tops the list.
  user.addMessage(kenji, kenji, 'The budget for the next quarter is approved.', minutesAgo(1560));
  user.addMessage(kenji, user.contact, 'Good news, thank you!', minutesAgo(1550));
  // This id belongs to nobody in `people`, which makes the conversation a text to the company's
  // number.
  const texter = { id: '12025550187', displayName: null, phoneNumber: '+1 202 555 0187' };
  user.addMessage(texter, texter, 'Can I park in front of your building?', minutesAgo(320));
  user.addMessage(jonas, user.contact, 'Is the new office on the network yet?', minutesAgo(190));
  user.addMessage(jonas, jonas, 'Since this morning. The phones follow on Thursday.', minutesAgo(175));
  user.addMessage(amara, amara, 'Do you have ten minutes for the new drafts?', minutesAgo(32));
  user.addMessage(amara, user.contact, 'Of course. After lunch?', minutesAgo(30));
  user.addMessage(amara, amara, 'Perfect, I will call you at two.', minutesAgo(28));
  // Needed because Kenji's answer resets his count to 0, but Amara's last message leaves 1 unread.
  for (const { id } of user.conversations) user.markConversationRead(id);
  const { id } = user.addVoicemail(elena, 'Hi Robin, the contract is signed. Call me for the details.', minutesAgo(95));
  user.markVoicemailRead(id);

  const agent = new Account(people.agent, [people.supervisor, jonas, lucia, ruth]);
  agent.addMessage(people.supervisor, people.supervisor, 'Could you take the billing queue today?', minutesAgo(140));
  agent.addMessage(people.supervisor, agent.contact, 'Yes, I am on it.', minutesAgo(138));
  // Two messages without an answer leave 2 unread; the supervisor's conversation is at 0.
  agent.addMessage(lucia, lucia, 'Ticket 4821 is solved.', minutesAgo(12));
  agent.addMessage(lucia, lucia, 'The customer sends her thanks.', minutesAgo(11));

  const supervisor = new Account(people.supervisor, [elena, lucia, pieter, people.agent]);
  supervisor.logoUrl = logoUrl;
  supervisor.addMessage(pieter, pieter, 'The new headsets have arrived.', minutesAgo(48));
  supervisor.addVoicemail(lucia, 'Dana, we need two more people for the Friday shift.', minutesAgo(20));

  return { user, agent, supervisor };
}
