/*
 * Offers typed events on top of a private Node emitter. `raise` hands each listener an event
 * object before the values, and returns whether the default action may go ahead, which lets a
 * listener veto what the caller is about to do.
 */
import { EventEmitter } from 'node:events';
import type { EventMap, EventSource, Listener } from './api/events';

export class Emitter<Events extends EventMap<Events>> implements EventSource<Events> {
  /**
   * Zero lifts the limit, so Node doesn't warn of a leak after ten listeners.
   */
  private readonly listeners = new EventEmitter().setMaxListeners(0);

  on<Name extends keyof Events & string>(name: Name, listener: Listener<Events[Name]>): this {
    this.listeners.on(name, listener as () => void);
    return this;
  }

  once<Name extends keyof Events & string>(name: Name, listener: Listener<Events[Name]>): this {
    this.listeners.once(name, listener as () => void);
    return this;
  }

  off<Name extends keyof Events & string>(name: Name, listener: Listener<Events[Name]>): this {
    this.listeners.off(name, listener as () => void);
    return this;
  }

  removeAllListeners(...only: [name?: keyof Events & string]): this {
    this.listeners.removeAllListeners(...only);
    return this;
  }

  protected isHeard(name: keyof Events & string): boolean {
    return this.listeners.listenerCount(name) > 0;
  }

  /** Calls the listeners. False when one of them prevented the default. */
  raise<Name extends keyof Events & string>(name: Name, ...values: Events[Name]): boolean {
    const event = {
      defaultPrevented: false,
      preventDefault() {
        // Uses `event` instead of `this`, so it also works when a listener takes the function out
        // of the object.
        event.defaultPrevented = true;
      },
    };
    // Listeners run before `emit` returns, so one that prevents the default after an `await` is
    // too late.
    this.listeners.emit(name, event, ...values);
    return !event.defaultPrevented;
  }
}
