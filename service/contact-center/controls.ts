/*
 * Defines the controls that change or show the contact center while it runs. Each entry pairs a
 * form, with its fields and limits, with a handler that gets the entered values and the state and
 * answers with a message. Handlers made with agentControl also get the session of an agent. They
 * act on the live center or send events to a client, and throw a Refusal when the input or the
 * present state rules that out.
 */
import { AgentStatus, statusRequestCodes } from '#shared/contact-center/agent-state';
import { hubNames } from '#shared/contact-center/hubs';
import { control } from '../controls/control';
import { anything, choice, count, text } from '../controls/fields';
import { Refusal } from '../http/refusal';
import { agentControl } from './agent-control';
import { setCrowd } from './center/crowd';
import { firstQueueCount, setQueueCount } from './center/first-data';
import { reportOn } from './center/report';
import type { Session } from './center/session';
import { activities, initialSettings } from './center/settings';
import type { ContactCenterState } from './state';

/**
 * Object.keys gives text even for numeric keys, hence the template type. The agent-status handler
 * casts the chosen text back to look up its code.
 */
const requestableStatuses = Object.keys(statusRequestCodes) as `${keyof typeof statusRequestCodes}`[];

/**
 * A session can be without a client. Handlers that send something call this first, so that the
 * operator gets a 409 and not a message that claims success.
 */
function clientOf({ client }: Session) {
  if (!client) throw new Refusal(409, 'The agent is not connected to the hubs.');
  return client;
}

/**
 * The spread doubles as the check for a list: an object, a number or null can't be iterated and
 * throws, which leads to the same 400 as broken JSON.
 */
function listIn(json: string): unknown[] {
  try {
    return [...JSON.parse(json)];
  } catch {
    throw new Refusal(400, '"arguments" must be a JSON list.');
  }
}

/**
 * The center's own report is spread at the top level, so a key below replaces one of the same name
 * in it.
 */
const fullReport = ({ center, classifications, chatDesk, mailroom, switchboard, requests }: ContactCenterState) => ({
  ...reportOn(center),
  calls: switchboard.report(),
  classifications: classifications.saved,
  chats: chatDesk.report(),
  email: mailroom.report(),
  requests,
});
/**
 * Derived from the function, so the type follows when the report gains or loses a part.
 */
export type CenterReport = ReturnType<typeof fullReport>;

export const contactCenterControls = {
  queues: control(
    {
      title: 'Queues',
      description: 'Sets how many queues the agents work in, and how many wait in one. Those are offered to nobody.',
      action: 'Set',
      fields: {
        count: count('Queues', firstQueueCount, 5000, 0),
        waiting: count('Waiting', 2, 500, 0),
        queue: text('In the queue (empty: the first)', '', anything),
      },
    },
    ({ count, waiting, queue: name }, { contactCenter: { center } }) => {
      // The count has to change before the lookup, which must see the queues that are left. With a
      // name that is gone after the change, the new count still stands and the refusal states it.
      setQueueCount(center, count);
      // Without a name, the first queue of the agent called "agent" is meant. If there is none, as
      // with a count of 0, the crowd is left alone and the message gives just the count.
      const [first] = center.agentOf('agent')?.queues ?? [];
      const queue = name ? center.queues.find((known) => known.name === name) : first;
      if (name && !queue) throw new Refusal(404, `There are ${count} queues now, but none is named ${name}.`);
      if (queue) setCrowd(center, queue, waiting);
      return { message: `Queues: ${count}.${queue ? ` Waiting in ${queue.name}: ${queue.waiting.length}.` : ''}` };
    },
  ),

  directory: control(
    {
      title: 'Directory',
      description: 'Sets how many entries the phonebook has. An agent loads it at sign-in and every five minutes.',
      action: 'Set',
      fields: { count: count('Entries', initialSettings.phonebookEntries, 50_000, 0) },
    },
    ({ count }, { contactCenter: { center } }) => {
      center.settings.phonebookEntries = count;
      return { message: `Phonebook entries: ${count}.` };
    },
  ),

  'agent-status': agentControl(
    {
      title: 'Agent status',
      description: 'A supervisor or an outside system asks for a status. Only the latter can name an activity.',
      action: 'Ask',
      fields: {
        status: choice('Status', requestableStatuses),
        by: choice('By', ['supervisor', 'outside']),
        activity: choice(`Activity (for ${AgentStatus.BusyOther})`, Object.keys(activities)),
      },
    },
    ({ status, by, activity }, session) => {
      // Called only for its refusal; the events below go through the session.
      clientOf(session);
      const Code = statusRequestCodes[status as keyof typeof statusRequestCodes];
      // The supervisor's event carries just the code, so a chosen activity is dropped. The outside
      // request joins its parts with carriage returns and is not awaited: the message below says
      // that the agent was asked, not that the status has changed.
      if (by === 'supervisor') session.tell('AgentHub', 'ChangeStatusRequest', { Code });
      else void session.ask('AgentHub', 'SendCustomRequest', session.id, ['10', Code, activity].join('\r'));
      return { message: `Asked ${session.agent.person.displayName} to be ${status}.` };
    },
  ),

  'end-session': agentControl(
    {
      title: 'End an agent’s session',
      description: 'The application notices at its next status change or keep-alive.',
      action: 'End',
      fields: { how: choice('How', ['expired', 'terminated']) },
    },
    ({ how }, session, { contactCenter: { center } }) => {
      if (how === 'expired') center.endSession(session);
      else center.terminateSession(session);
      return { message: `The session of ${session.agent.person.displayName} is ${how}.` };
    },
  ),

  'restart-hubs': control(
    {
      title: 'Restart the hubs',
      description: 'They forget their clients, which connect again by themselves.',
      action: 'Restart',
      fields: {},
    },
    (_values, { contactCenter: { hubConnections } }) => {
      // The handler ends the connections and does nothing to the sessions itself.
      for (const connection of hubConnections.values()) connection.end();
      return { message: 'The hubs are restarted.' };
    },
  ),

  'hub-event': agentControl(
    {
      title: 'Hub event',
      description: 'Sends any event as it stands, also one of the wrong form. The center knows nothing of it.',
      action: 'Send',
      fields: {
        event: text('Event', 'sendQueueStatus'),
        arguments: text('Arguments (JSON list)', '[]'),
        hub: choice('Hub', ['QueueHub', ...hubNames.filter((name) => name !== 'QueueHub')]),
      },
    },
    (values, session) => {
      // The client is looked up before the arguments are parsed, so without a connection the
      // answer is 409 even if the JSON is broken as well. The event goes to the client directly
      // and not through the session's tell.
      clientOf(session).send({ H: values.hub, M: values.event, A: listIn(values.arguments) });
      return { message: `Sent ${values.event}.` };
    },
  ),

  'center-settings': control(
    {
      title: 'Contact-center settings',
      description: 'They hold from an agent’s next sign-in on. What you leave out returns to its first value.',
      action: 'Set',
      fields: {
        autoAvailable: choice('Available when the time is up', ['off', 'on']),
        notSetSeconds: count('Time without a status (seconds)', initialSettings.notSetSeconds, 3600, 0),
        wrapUpSeconds: count('Time to wrap up (seconds)', initialSettings.wrapUpSeconds, 3600, 0),
        disconnectSeconds: count('Cut hubs wait for (seconds)', initialSettings.disconnectSeconds, 600),
        reconnectMs: count('Then connect anew after (ms)', initialSettings.reconnectMs, 600_000),
        version: text('Backend version', initialSettings.version),
        refusedSignIns: count('Sign-ins to refuse', initialSettings.refusedSignIns, 100, 0),
      },
    },
    (values, { contactCenter: { center } }) => {
      // The last object must come last: it replaces the text "on" or "off" with a boolean.
      // Otherwise "off" would be stored as a non-empty text, which counts as true. Settings that
      // the form doesn't have, such as phonebookEntries, keep their value.
      Object.assign(center.settings, values, { autoAvailable: values.autoAvailable === 'on' });
      return { message: 'The settings are changed.' };
    },
  ),

  center: control(
    {
      title: 'Contact center',
      description: 'Prints what the contact center holds, as JSON.',
      action: 'Show',
      fields: {},
    },
    (_values, { contactCenter }) => ({ message: JSON.stringify(fullReport(contactCenter), null, 2) }),
  ),
};
