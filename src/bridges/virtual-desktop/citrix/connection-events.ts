import { type KitConnection, log } from './kit';

type Listener = (event: unknown) => void;
type EventsMap = Map<string, { past: unknown[]; listeners: Listener[] }>;

const eventNames = ['icecandidate', 'iceconnectionstatechange', 'icegatheringstatechange'];
const eventsOf = new WeakMap<KitConnection, EventsMap>();

const createEventsMap = (): EventsMap => new Map(eventNames.map((name) => [name, { past: [], listeners: [] }]));

/** The kit has one handler slot for each event, and may call it before the page has added its listeners. */
export function configureConnectionEventHandlers(connection: KitConnection): void {
  const events = createEventsMap();
  eventsOf.set(connection, events);
  for (const [name, { past, listeners }] of events) {
    Reflect.set(connection, `on${name}`, (event: unknown) => {
      past.push(event);
      for (const listener of [...listeners]) listener(event);
    });
  }
  log.debug('[Connection] event handlers configured', { connectionId: connection.oid });
}

export function configureEventListenerMethods(prototype: KitConnection): void {
  const { close } = prototype;
  Object.assign(prototype, {
    addEventListener(this: KitConnection, listenerName: string, listener: Listener) {
      const { past = [], listeners = [] } = eventsOf.get(this)?.get(listenerName) ?? {};
      const details = { connectionId: this.oid, listenerName };
      if (past.length > 0) log.debug('[Connection] Passing existing events', details);
      for (const event of past) listener(event);
      listeners.push(listener);
      log.debug('[Connection] listener added', details);
    },
    removeEventListener(this: KitConnection, listenerName: string, listener: Listener) {
      const listeners = eventsOf.get(this)?.get(listenerName)?.listeners ?? [];
      if (listeners.includes(listener)) listeners.splice(listeners.indexOf(listener), 1);
      log.debug('[Connection] listener removed', { connectionId: this.oid, listenerName });
    },
    close(this: KitConnection) {
      eventsOf.delete(this);
      log.debug('[Connection] closed', { connectionId: this.oid });
      close.call(this);
    },
  });
}
