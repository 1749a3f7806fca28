/*
 * Supplies the sample content that chats start with: canned messages, a customer's web form, a
 * chatbot's transcript, earlier text messages and a colleague's opening lines. Whatever carries a
 * time is built by a function at each call, so that it always lies a few minutes or days before
 * the present.
 */
import type { BackendCannedMessages, BackendChatUser, BackendSms } from '#shared/contact-center/chats';
import type { Party } from '#shared/service-api/records';
import type { Agent } from '../center/agent';
import { type Chat, participantOf, utcText, type Visit } from './chat';

const minutesAgo = (minutes: number) => Date.now() - minutes * 60_000;
/**
 * In minutes, as minutesAgo expects: 1440.
 */
const day = 24 * 60;

/**
 * The last group has no messages and one message has no title, so a client meets both cases.
 */
export const cannedMessages: BackendCannedMessages = {
  groups: [
    { groupId: 1, groupName: 'Greetings' },
    { groupId: 2, groupName: 'Billing' },
    { groupId: 3, groupName: 'Seasonal' },
  ],
  messages: (
    [
      [1, 'Welcome', 'Hello, and welcome to Halden Support. How can I help you today?'],
      [1, 'One moment', 'One moment please, I am looking that up for you.'],
      [1, undefined, 'Is there anything else that I can do for you?'],
      [1, 'Goodbye', 'Thank you for chatting with us. Have a good day!'],
      [2, 'Refund on its way', 'I have issued the refund. It will reach your account within five working days.'],
      [2, 'Ask for the invoice number', 'Could you give me the number at the top right of the invoice?'],
    ] as const
  ).map(([groupId, messageTitle, messageText]) => ({ groupId, messageTitle, messageText })),
};

/**
 * The same number gives the same form: 3 leads to user id C-48213, order 20-4824 and an IP address
 * ending in 13. The remainder keeps that ending between 10 and 209, however many chats there are.
 * Letters outside a to z drop out of the mailbox name, and when none is left it becomes
 * "customer".
 */
export function webForm({ displayName }: Party, number: number): BackendChatUser {
  const [firstName = '', ...lastName] = displayName.split(' ');
  return {
    firstName,
    lastName: lastName.join(' '),
    userId: `C-${48210 + number}`,
    emailAddress: `${firstName.toLowerCase().replace(/[^a-z]/g, '') || 'customer'}@ridgeway.example`,
    ipAddress: `203.0.113.${10 + (number % 200)}`,
    userAgentType: '0',
    browserInfo: 'Chromium 140',
    deviceInfo: 'Desktop',
    deviceOsInfo: 'Linux',
    cf1Name: 'Order number',
    cf1Value: `20-${4821 + number}`,
    cf2Name: 'Voucher code',
    cf2Value: '',
  };
}

/**
 * Four lines, one minute apart: index 0 was said 4 minutes ago, index 3 one minute ago. The
 * picture has a sender but no text.
 */
export const botMessages = (): Visit['botMessages'] =>
  [
    ['Bot', 'Hello! I am the Halden assistant. What can I do for you?'],
    ['Visitor', 'I was charged twice.'],
    // A picture.
    ['Visitor'],
    ['Bot', 'I am sorry about that. I will connect you with a colleague.'],
  ].map(([senderType = '', textMessage], index) => ({
    senderType,
    textMessage,
    dateTime: utcText(minutesAgo(4 - index)),
  }));

/**
 * The question is 9 minutes older than its reply, which lies exactly three days back.
 */
export const earlierSms = (): BackendSms[] => [
  { messageText: 'Has my order been sent?', deliveryDateUtc: utcText(minutesAgo(3 * day + 9)), isIncoming: true },
  { messageText: 'Yes, it left us this morning.', deliveryDateUtc: utcText(minutesAgo(3 * day)), isIncoming: false },
];

/** Makes it a colleague's chat, to which the agent is added. */
export function beginWithColleague(chat: Chat, agent: Agent): void {
  // This one object has to be both added and used as speaker, because the chat knows its
  // participants by identity.
  const colleague = participantOf(agent);
  chat.colleagues.push(colleague);
  // The times are given explicitly and run from oldest to newest, since the history keeps the
  // order in which lines are added.
  chat.say(colleague, 'Good day! Which invoice is this about?', 'Normal', minutesAgo(3));
  chat.say(chat.visitor, 'The one from last month.', 'Normal', minutesAgo(2));
  chat.say(colleague, 'Thank you. I will bring in a colleague from billing.', 'Normal', minutesAgo(1));
}
