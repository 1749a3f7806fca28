/*
 * Sends one notice of critical urgency over the session bus, and waits until it is answered, the
 * bus reports an error or the time is up. The caller isn't told which.
 */
import { type EventEmitter, once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import { Message, sessionBus, Variant } from '@jellybrick/dbus-next';

const service = 'org.freedesktop.Notifications';
const critical = new Variant('y', 2);
/** The first notice starts the desktop's program for them. */
const patienceMs = 3000;

/** Without a session bus no call ever ends. */
export async function showSystemNotice(title: string, text: string): Promise<void> {
  const bus = sessionBus();
  // The ampersand must go first, or the one that escapes an angle bracket would be escaped again.
  const body = text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
  const shown = bus.call(
    new Message({
      destination: service,
      path: '/org/freedesktop/Notifications',
      interface: service,
      member: 'Notify',
      signature: 'susssasa{sv}i',
      body: [title, 0, 'dialog-error', title, body, [], { urgency: critical }, -1],
    }),
  );
  // The race also handles a call that fails after the time is up, so no unhandled rejection
  // follows.
  await Promise.race([shown, once(bus as EventEmitter, 'error'), sleep(patienceMs)]).catch(() => {});
}
