/**
 * Calls between the page's world and the isolated one. They share the document but no objects, so they talk by
 * synchronous events on a node that is in no document and that the page never sees. Values are copied; functions and
 * promises travel as numbers, and a side can call only what the other has handed out.
 */
import type { ConnectGuest } from '../common/guest-wire';
import { decode, type Encoded, encode, failure, type Outcome, unwrap } from '../common/values';

export const handoverEvent = 'shell-handover';
/** Says no more than a call of `window.open` does, so the page may as well forge it. */
export const openEvent = 'shell-open';
/** No more than a request for full screen. */
export const fullScreenEvent = 'shell-full-screen';

export type Remote = (...args: unknown[]) => unknown;

/** A published value as the page's world rebuilds it. */
export type Published = { value: unknown } | { get(): unknown } | { members: [string, Published][] };

/** What the page's world gets for the asking, before the page's scripts run. */
export interface Offer {
  /** Only for a window without isolation. */
  bridge?: object;
  connectGuest?: ConnectGuest;
}

type Packet = { call: number; args: Encoded } | { release: number } | Outcome;

// Taken before the page's scripts run: a replaced one would be handed the node.
const { apply } = Reflect;
const { dispatchEvent } = EventTarget.prototype;
const { parse, stringify } = JSON;
const PacketEvent = CustomEvent;
const readDetail = Object.getOwnPropertyDescriptor(CustomEvent.prototype, 'detail')?.get as () => string;

/**
 * @param host What is handed over: an element with a shadow root. Events in there are kept out of `window.event`.
 * @returns The `entry` of the other side.
 */
export function linkWorlds(host: Element, side: 'page' | 'isolated', entry: Remote): Remote {
  const node = host.shadowRoot as ShadowRoot;
  const otherSide = side === 'page' ? 'isolated' : 'page';
  const handedOut = new Map<number, Remote>([[0, entry]]);
  const numbers = new WeakMap<Remote, number>();
  const standIns = new Map<number, WeakRef<Remote>>();
  const forgotten = new FinalizationRegistry<number>((number) => {
    if (standIns.get(number)?.deref()) return;
    standIns.delete(number);
    post({ release: number });
  });
  let lastNumber = 0;
  let outcome: Outcome | undefined;

  function post(packet: Packet): void {
    // The browser copies a text between the worlds much faster than an object.
    const detail = stringify(packet);
    apply(dispatchEvent, node, [new PacketEvent(otherSide, { __proto__: null, detail } as CustomEventInit)]);
  }

  function handOut(callable: Remote): number {
    const number = numbers.get(callable) ?? ++lastNumber;
    numbers.set(callable, number);
    handedOut.set(number, callable);
    return number;
  }

  function standIn(number: number): Remote {
    const known = standIns.get(number)?.deref();
    if (known) return known;
    const made: Remote = (...args) => call(number, args);
    standIns.set(number, new WeakRef(made));
    forgotten.register(made, number);
    return made;
  }

  function refer(value: object): Encoded | undefined {
    if (typeof value === 'function') return handOut(value as Remote);
    const promise = value as Promise<unknown>;
    if (typeof promise.then !== 'function') return undefined;
    return { promise: handOut((resolve, reject) => void promise.then(resolve as Remote).catch(reject as Remote)) };
  }

  function resolve(reference: Encoded): unknown {
    if (typeof reference === 'number') return standIn(reference);
    return new Promise(standIn((reference as { promise: number }).promise));
  }

  function call(number: number, args: unknown[]): unknown {
    const packet = { call: number, args: encode(args, refer) };
    outcome = undefined;
    post(packet);
    const ended = outcome ?? failure(new Error("The other side of the bridge didn't answer"));
    outcome = undefined;
    return unwrap(ended, resolve);
  }

  function perform(number: number, args: Encoded): Outcome {
    try {
      return { value: encode(handedOut.get(number)?.(...(decode(args, resolve) as unknown[])), refer) };
    } catch (error) {
      return failure(error);
    }
  }

  node.addEventListener(side, (event) => {
    const packet: Packet = parse(apply(readDetail, event, []));
    if ('call' in packet) post(perform(packet.call, packet.args));
    else if ('release' in packet) handedOut.delete(packet.release);
    else outcome = packet;
  });

  return (...args) => call(0, args);
}
