/*
 * Defines the controls with which somebody plays the outside world to an account: callers,
 * writers, voicemails, presence and the logo. Each one pairs the description of a form with a
 * handler, which receives the field values and the account, changes it through its methods or
 * fields, and returns a sentence on the outcome. Most also return the id of what they touched, and
 * the id of a call can be given back to end that call.
 */
import { type Call, givenPresenceStatuses, presenceStatuses, type Sent } from '#shared/service-api/records';
import { accountControl } from '../controls/control';
import { anything, choice, count, text } from '../controls/fields';
import { Refusal } from '../http/refusal';
import { partyNamed } from './people';

/**
 * A hidden number leaves `from` undefined, and a party's name can be null; both become "Somebody".
 */
const callerOf = ({ from }: Sent<Call>) => from?.displayName ?? 'Somebody';

export const accountControls = {
  call: accountControl(
    {
      title: 'Incoming call',
      description: 'Rings until you answer or decline it, or until the caller gives up.',
      action: 'Ring',
      fields: {
        from: text('From (empty: hidden)', 'Amara Nwosu', anything),
        seconds: count('Rings for (seconds)', 120, 3600),
      },
    },
    ({ from, seconds }, account) => {
      // The call returns at once; the ringing goes on by the account's own timer.
      const call = account.ring(from ? partyNamed(from) : undefined, seconds);
      return { message: `${callerOf(call)} is calling.`, id: call.callID };
    },
  ),

  'end-call': accountControl(
    {
      title: 'End a call',
      description: 'The caller hangs up, or another device answers. A call that still rang is missed.',
      action: 'End',
      fields: {
        how: choice('How', ['caller-gone', 'answered-elsewhere']),
        id: text('Call id (empty: latest)', '', anything),
      },
    },
    ({ how, id }, account) => {
      // Calls are stored newest first, so without an id this finds the latest one still ringing or
      // active. A given id also matches a finished call, which `moveCall` then refuses.
      const call = account.calls.find(({ callID, state }) =>
        id ? callID === id : state === 'ringing' || state === 'active',
      );
      if (!call) throw new Refusal(409, id ? 'There is no such call.' : 'No call is ringing or going on.');
      // Hanging up means `ended` for an active call and `missed` for a ringing one. A call that is
      // already over also gets `missed` here, but that needs `ringing`, so the move fails with
      // 409.
      const afterHangingUp = call.state === 'active' ? 'ended' : 'missed';
      account.moveCall(call.callID, how === 'caller-gone' ? afterHangingUp : how);
      // `moveCall` changed this same object, so `call.state` is already the new state.
      return { message: `The call from ${callerOf(call)} is now ${call.state}.`, id: call.callID };
    },
  ),

  message: accountControl(
    {
      title: 'Chat message',
      description: 'One message, or a numbered burst. A stranger’s name makes it a text to the company’s number.',
      action: 'Send',
      fields: {
        text: text('Text', 'Do you have a minute?'),
        from: text('From', 'Amara Nwosu'),
        count: count('How many', 1, 1000),
      },
    },
    ({ text, from, count }, account) => {
      // Inside this handler `text` and `count` are the submitted values and hide the imported
      // field functions. The sender is resolved once, so the whole burst lands in one
      // conversation.
      const sender = partyNamed(from);
      // With a count of 3, "Hi" arrives as "Hi (1)", "Hi (2)" and "Hi (3)", each as an event of
      // its own that raises the unread count by one.
      for (let number = 1; number <= count; number++) {
        account.addMessage(sender, sender, count === 1 ? text : `${text} (${number})`);
      }
      return {
        message: `${sender.displayName} sent ${count === 1 ? 'a message' : `${count} messages`}.`,
        id: sender.id,
      };
    },
  ),

  voicemail: accountControl(
    {
      title: 'Voicemail',
      description: 'Leaves an unheard voicemail with its transcript.',
      action: 'Leave',
      fields: { text: text('Transcript', 'Please call me back when you can.'), from: text('From', 'Elena Marchetti') },
    },
    ({ text, from }, account) => {
      const voicemail = account.addVoicemail(partyNamed(from), text);
      return { message: `${voicemail.from.displayName} left a voicemail.`, id: voicemail.id };
    },
  ),

  presence: accountControl(
    {
      title: 'Presence',
      description: 'Changes the status of somebody in the account’s contacts.',
      action: 'Set',
      fields: {
        status: choice('Status', [...presenceStatuses, ...givenPresenceStatuses]),
        of: text('Of', 'Jonas Weidner'),
      },
    },
    ({ status, of }, account) => {
      // The name is first turned into an id, which is then searched among the account's own
      // contacts. Somebody in `people` may still be absent from this account's roster.
      const { displayName } = account.setPresence(partyNamed(of).id, { status });
      return { message: `${displayName} is now ${status}.` };
    },
  ),

  logo: accountControl(
    {
      title: 'Co-branding logo',
      description: 'Sets the address of the account’s logo, which the application fetches at sign-in.',
      action: 'Set',
      fields: { url: text('Address (empty: no logo)', '', anything) },
    },
    ({ url }, account) => {
      // Only the field changes; no event is pushed.
      account.logoUrl = url;
      return { message: url ? `The logo is at ${url}.` : 'There is no logo.' };
    },
  ),
};
