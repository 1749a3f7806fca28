/*
 * Offers the controls that play the other side of a chat: begin one, speak or type in it, and
 * leave it. Beginning opens the chat at the chat desk, which puts it into the center's first chat
 * queue. The other two look up a running chat and a speaker through speakerIn, then act on the
 * chat itself. A refusal with status 409 tells that the present state does not allow the action.
 */
import { control } from '../../controls/control';
import { anything, choice, count, text } from '../../controls/fields';
import { Refusal } from '../../http/refusal';
import { customerNumber } from '../center/crowd';
import type { ChatDesk } from './chat-desk';
import { beginWithColleague, botMessages, webForm } from './first-data';

const whoFields = {
  chat: text('Chat (its id or customer; empty: the latest)', '', anything),
  who: choice('Who', ['customer', 'colleague']),
};

function speakerIn({ chats }: ChatDesk, { chat: name, who }: { chat: string; who: 'customer' | 'colleague' }) {
  // The search runs from the newest chat back. An empty name equals the first entry of the list,
  // so it matches any chat that has not ended and whose customer is still there.
  const chat = chats.findLast(
    ({ id, interaction, visitor, hasCustomerLeft }) =>
      interaction.state !== 'ended' && !hasCustomerLeft && ['', id, visitor.displayName].includes(name),
  );
  if (!chat) throw new Refusal(409, 'There is no such chat, or its customer has left. Queue one first.');
  // Of several colleagues, the one who joined last speaks or leaves.
  const speaker = who === 'customer' ? chat.visitor : chat.colleagues.at(-1);
  if (!speaker) throw new Refusal(409, 'No colleague takes part in that chat.');
  return { chat, speaker };
}

export const chatControls = {
  'queue-chat': control(
    {
      title: 'Chat for a queue',
      description: 'It waits in the chat queue until an agent is available, or chats and allows new chats.',
      action: 'Begin',
      fields: {
        kind: choice('Kind', ['web', 'sms', 'after-chatbot', 'from-colleague']),
        customer: text('Customer (empty: anybody)', '', anything),
        inquiry: text('Inquiry', 'I have a question about my latest invoice.', anything),
        screenPop: text('Address to open with it', '', anything),
      },
    },
    ({ kind, customer: name, inquiry, screenPop }, { contactCenter: { center, chatDesk } }) => {
      const queue = center.queues.find(({ type }) => type === 'Chat');
      if (!queue) throw new Refusal(409, 'The center has no chat queue just now.');
      // The desk keeps ended chats too, so this number grows with each new chat and gives each its
      // own form data.
      const number = chatDesk.chats.length;
      // An empty name spreads nothing and leaves the name from customerNumber; a given one
      // replaces it.
      const customer = { ...customerNumber(number), ...(name && { displayName: name }) };
      const { phoneNumber } = customer;
      // A text message brings only a phone number, which therefore serves as user id. The other
      // kinds carry a filled-in web form.
      const entered = kind === 'sms' ? { userId: phoneNumber, userAgentType: '2' } : webForm(customer, number);
      const chat = chatDesk.open(queue, {
        customer,
        form: { ...entered, phoneNumber, inquiry, queueId: queue.id },
        screenPop,
        botMessages: kind === 'after-chatbot' ? botMessages() : undefined,
      });
      const colleague = center.agentsIn(queue).find(({ isPlayed }) => isPlayed);
      // Without a played agent in the queue, the chat simply waits like one from the web.
      if (kind === 'from-colleague' && colleague) beginWithColleague(chat, colleague);
      return { message: `${customer.displayName} waits in ${queue.name}.`, id: chat.id };
    },
  ),

  'customer-says': control(
    {
      title: 'A line in a chat',
      description: 'Several lines are numbered. What is said while the chat waits becomes its history.',
      action: 'Say',
      fields: {
        text: text('Text', 'Are you still there?'),
        count: count('How many (0: only types)', 1, 1000, 0),
        ...whoFields,
      },
    },
    (values, { contactCenter: { chatDesk } }) => {
      // Within this function these two names hide the imported field helpers.
      const { text, count } = values;
      const { chat, speaker } = speakerIn(chatDesk, values);
      // With count 0 typing starts and the loop below does not run. With count 3 typing stops
      // first, then "text 1", "text 2" and "text 3" follow; a single line gets no number.
      chat.setTyping(speaker, count === 0);
      for (let line = 1; line <= count; line++) chat.say(speaker, count > 1 ? `${text} ${line}` : text);
      return { message: `${speaker.displayName} ${count === 0 ? 'is typing' : 'has written'}.` };
    },
  ),

  'customer-leaves': control(
    {
      title: 'Somebody leaves a chat',
      description: 'The agent keeps the chat until closing it. A chat that still waits is given up.',
      action: 'Leave',
      fields: whoFields,
    },
    (values, { contactCenter: { center, chatDesk } }) => {
      const { chat, speaker } = speakerIn(chatDesk, values);
      chat.leave(speaker);
      // Must come after leave, which sets hasCustomerLeft. A colleague's departure leaves that
      // flag unset and so never ends the chat, and one that is offered or active stays with its
      // agent.
      if (chat.hasCustomerLeft && chat.interaction.state === 'waiting') center.end(chat.interaction);
      return { message: `${speaker.displayName} has left.` };
    },
  ),
};
