/*
 * Builds the state of the contact center and starts the clock that moves it. One `Center` is
 * filled with first data and then shared by the switchboard, chat desk and mailroom, so they all
 * see the same agents and queues. Changes of an agent's state flow out to the accounts as
 * presence. The clock stops when `ended` aborts.
 */
import type { Accounts } from '../accounts/accounts';
import { Switchboard } from './calls/switchboard';
import { Center } from './center/center';
import { moveCrowds } from './center/crowd';
import { addFirstData } from './center/first-data';
import { ChatDesk } from './chats/chat-desk';
import type { Classifications } from './classification/routes';
import { createMailroom } from './email/first-data';
import type { Mailroom } from './email/mailroom';
import type { HubConnection } from './hubs/connection';
import { createMonitoring, type Monitoring } from './monitoring/state';
import { Portal } from './plain-page/portal';
import { publishPresence } from './presence';

const tickMs = 5000;

export interface ContactCenterState {
  readonly center: Center;
  readonly monitoring: Monitoring;
  readonly classifications: Classifications;
  readonly chatDesk: ChatDesk;
  readonly mailroom: Mailroom;
  readonly switchboard: Switchboard;
  readonly portal: Portal;
  /** By their tokens. */
  readonly hubConnections: Map<string, HubConnection>;
  /** The latest that reached proxy or hubs, oldest first: method and route, without the values in it. */
  readonly requests: string[];
}

export function createContactCenter(
  accounts: Accounts,
  ended: AbortSignal,
  userDataFolder: string,
): ContactCenterState {
  const center = new Center();
  addFirstData(center);
  // Attached after `addFirstData`, so events raised while the first data is added publish no
  // presence.
  center.on('agent-state', (agent) => publishPresence(accounts, agent));

  // `unref` keeps this timer from holding the process open by itself. The crowds move first, so
  // the tick that follows already sees what they did.
  const clock = setInterval(() => {
    moveCrowds(center);
    center.tick();
  }, tickMs).unref();
  ended.addEventListener('abort', () => clearInterval(clock));
  // Monitoring gets the same switchboard that the state exposes; a second one would not share its
  // calls.
  const switchboard = new Switchboard(center, accounts);
  return {
    center,
    monitoring: createMonitoring(switchboard, userDataFolder, ended),
    classifications: { mode: 'OPTIONAL', saved: [] },
    chatDesk: new ChatDesk(center),
    mailroom: createMailroom(center),
    switchboard,
    portal: new Portal(),
    hubConnections: new Map(),
    requests: [],
  };
}
