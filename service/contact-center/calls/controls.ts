/*
 * Declares the controls that play the parts outside the agent's application: a customer who calls,
 * the agent's phone, whoever hangs up, and how dialled people react. They find or create calls
 * through the switchboard and then use the calls' own methods, so a played event takes the same
 * path as one from the application. What the current state doesn't allow is refused with a 409.
 */
import { transferEntryModes } from '#shared/contact-center/calls';
import { partyNamed } from '../../accounts/people';
import { control } from '../../controls/control';
import { anything, choice, count, text } from '../../controls/fields';
import { Refusal } from '../../http/refusal';
import { agentControl } from '../agent-control';
import { queueCallKinds } from './call';
import { calleeReactions, usualRingMs } from './callees';

export const callControls = {
  'queue-call': control(
    {
      title: 'Queue call',
      description: 'Waits in a queue until an agent is available. Unanswered, it goes back there.',
      action: 'Call',
      fields: {
        kind: choice('Kind', queueCallKinds),
        from: text('Customer (empty: unknown)', 'Maya Castellanos', anything),
        number: text('Number (empty: hidden)', '+1 415 555 0130', anything),
        queue: text('Queue', 'Billing'),
        seconds: count('Rings for (seconds)', 60, 3600),
        recorded: choice('Recorded from the start', ['off', 'on']),
        assist: choice('Agent assist (inbound)', ['off', 'on']),
        notes: text('Notes that come with it', '', anything),
        info: text('Call information (inbound)', 'Account 20-4821, Business plan. www.ridgeway.example', anything),
        page: text('Page to open', '', anything),
      },
    },
    (values, { contactCenter: { center, switchboard } }) => {
      // The name must match exactly and belong to a voice queue; a queue of another type with that
      // name gives the 404 as well.
      const queue = center.queues.find(({ name, type }) => type === 'Voice' && name === values.queue);
      if (!queue) throw new Refusal(404, `No voice queue is named ${values.queue}.`);
      const notes = values.notes || undefined;
      // The number from the form replaces whatever number the named party has, so an empty field
      // hides the number even of a known person.
      const customer = { ...partyNamed(values.from), phoneNumber: values.number };
      const call = switchboard.enqueue(values.kind, queue, customer, {
        ringSeconds: values.seconds,
        isRecorded: values.recorded === 'on',
        isAssisted: values.assist === 'on',
        page: values.page || undefined,
        info: values.info,
        notes,
      });
      // Notes go both into the call's options and into its transfer information, which stays empty
      // without them.
      if (notes) call.transferFields = [{ fieldId: 3, fieldName: 'Notes', data: notes }];
      return { message: `${values.from || 'Somebody'} waits in ${queue.name}.`, id: call.id };
    },
  ),

  'pick-up': agentControl(
    {
      title: 'Pick up',
      description: 'Answers the agent’s phone, which the plain page can’t.',
      action: 'Pick up',
      fields: {},
    },
    (_values, { agent }, { contactCenter: { switchboard } }) => {
      const call = switchboard.callOf(agent);
      // A call in progress or one that the agent asked for has no ringing phone to answer. A call
      // that is only offered does pass: `pickUp` remembers the answer until the phone rings.
      if (!call || call.talk || call.isDialled) throw new Refusal(409, 'The agent’s phone is not ringing.');
      call.pickUp();
      return { message: `${agent.person.displayName} picked up.`, id: call.id };
    },
  ),

  'hang-up': control(
    {
      title: 'Hang up',
      description: 'The customer of a queue call or a dial-out does, or the party that the agent dialled last.',
      action: 'Hang up',
      fields: { who: choice('Who', ['customer', 'colleague']), id: text('Call id (empty: latest)', '', anything) },
    },
    ({ who, id }, { contactCenter: { switchboard } }) => {
      const going = switchboard.calls.filter((call) => call.stage !== 'ended' && (!id || call.id === id));
      // The latest call that is with an agent wins over any waiting one. With A waiting, B ringing
      // and C waiting, in that order, B is taken; without B it is C.
      const call = going.findLast(({ stage }) => stage !== 'waiting') ?? going.at(-1);
      if (!call) throw new Refusal(409, 'No such call is waiting, ringing or going on.');
      const { talk } = call;
      // The customer's hang-up ends the whole call, with a reason that depends on who called whom.
      // A colleague's only removes that party: first the second party on the line, otherwise the
      // guest who joined last. With no talk or no guest, nothing is deleted and the request is
      // refused.
      if (who === 'customer')
        call.end(call.kind === 'inbound' ? 'CallerHungUpOrInvalidCallId' : 'CalleeHungUpOrInvalidCallId');
      else if (talk?.second) talk.secondHangsUp();
      else if (!talk?.guests.delete([...talk.guests.keys()].at(-1) ?? ''))
        throw new Refusal(409, 'No colleague is on that call.');
      return { message: `The ${who} hung up.`, id: call.id };
    },
  ),

  'call-settings': control(
    {
      title: 'Dialled parties and transfers',
      description:
        'As usual, people answer unless their presence or status says otherwise. What you leave out returns to its first value.',
      action: 'Set',
      fields: {
        callee: choice('Whoever is dialled', calleeReactions),
        ringMs: count('Answers after (ms)', usualRingMs, 600_000, 0),
        transferForm: choice('Transfer information', [
          'OPTIONAL',
          ...transferEntryModes.filter((mode) => mode !== 'OPTIONAL'),
        ]),
      },
    },
    ({ callee, ringMs, transferForm }, { contactCenter: { switchboard } }) => {
      // `dial` reads both values when it starts, so a party who is already ringing keeps the
      // earlier behaviour and the next one dialled gets the new one.
      Object.assign(switchboard.callees, { reaction: callee, ringMs });
      // `OPTIONAL` comes first among the field's choices, so leaving the field out brings that
      // mode back.
      switchboard.transferEntryMode = transferForm;
      return { message: 'The settings are changed.' };
    },
  ),
};
