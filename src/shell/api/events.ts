/** The first value of every event. `preventDefault` counts only for events marked *cancelable*. */
export interface ShellEvent {
  readonly defaultPrevented: boolean;
  preventDefault(): void;
}

/** Maps each event's name to the values that follow the event object. */
export type EventMap<Events> = Record<keyof Events, unknown[]>;

export type Listener<Values extends unknown[]> = (event: ShellEvent, ...values: Values) => void;

/** A Node emitter with typed events. Listeners run synchronously, in the order they were added. */
export interface EventSource<Events extends EventMap<Events>> {
  /** Never set: lets a function that takes any emitter infer its events. */
  readonly eventTypes?: Events;
  on<Name extends keyof Events & string>(name: Name, listener: Listener<Events[Name]>): this;
  once<Name extends keyof Events & string>(name: Name, listener: Listener<Events[Name]>): this;
  off<Name extends keyof Events & string>(name: Name, listener: Listener<Events[Name]>): this;
  /** Of one event, or of all. */
  removeAllListeners(name?: keyof Events & string): this;
}
