/*
 * Makes an entry's data fit for logging in two passes. The first copies the items of the list,
 * blanks a fixed set of keys and puts short texts in place of nested arrays, streams, deep objects
 * and whatever exceeds the entry's room. The second takes that result and blanks keys named by the
 * filters that accept an object. Both build new objects, so the caller's own stay as they were,
 * except that the first pass keeps and freezes errors.
 */
import { isObservable } from 'rxjs';
import { isDefined } from '../assertions/is-defined';
import { longestLogText } from './cut-log-text';
import { isError, type LogEntry } from './log-entry';

const keysForStrip = new Set(['body', 'content', 'text', 'message', 'avatarUrl', 'clientSecret']);
const maxNestedLevel = 2;
const lengthOfOtherValues = 30;
export const securityReplacer = 'stripped value';

type Members = Record<string, unknown>;

/** What is left of an entry's length. A small object that holds itself a thousand times would unfold without end. */
type Room = { characters: number };

/** Blanks further keys in the data of the entries whose label is `scope`. */
export interface LogPropertiesFilter {
  scope: string;
  accept(data: Members): boolean;
  getPrivateProperties(): string[];
}

export function getStrippedEntry(entry: LogEntry): LogEntry {
  return { ...entry, data: stripArgs(entry.data) };
}

function stripArgs(data: unknown): unknown {
  if (!Array.isArray(data)) return data;
  // One budget for the whole list: what the first item uses up is missing for the next.
  const room = { characters: longestLogText };
  return data.map((item: unknown) => {
    if (item instanceof Date) return item.toString();
    return typeof item === 'object' ? getStrippedLogData(item, 0, room) : item;
  });
}

/**
 * An array that is itself an item becomes an object by index, so [1, 2] gives {"0":1,"1":2}, and
 * null gives {}.
 */
export function getStrippedLogData(object: object | null, depth: number, room: Room): object | string {
  if (ArrayBuffer.isView(object)) return `stripped array(${object.byteLength})`;
  if (room.characters < 0) return 'stripped large data';
  if (isError(object)) {
    room.characters -= `${object.message}${object.stack}`.length;
    // This is the caller's own error, not a copy, so the caller can't change it afterwards either.
    // Its message stays readable, although a plain object's message is blanked.
    return Object.freeze(object);
  }
  const members = Object.entries(object ?? {});
  // Charged before going deeper, so nested objects meet a room already reduced. { name: 'Ann' }
  // costs 4 + 3 = 7; a blanked or non-string value counts as 30, whatever its size.
  for (const [key, value] of members) {
    room.characters -=
      key.length + (typeof value === 'string' && !keysForStrip.has(key) ? value.length : lengthOfOtherValues);
  }
  return Object.fromEntries(
    members.map(([key, value]) => [
      key,
      keysForStrip.has(key) ? securityReplacer : stripMember(value, depth + 1, room),
    ]),
  );
}

function stripMember(value: unknown, depth: number, room: Room): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (isObservable(value)) return 'stripped observable';
  if (Array.isArray(value)) return `stripped array(${value.length})`;
  // A date has no enumerable members and would otherwise end up as {}.
  if (value instanceof Date) return value.toString();
  // In { a: { b: { c: { d: 1 } } } } the value of a is at depth 1, that of b at 2 and that of c at
  // 3, so the text replaces the last.
  return depth > maxNestedLevel ? 'stripped deep nested object' : getStrippedLogData(value, depth, room);
}

export function replacePrivateProperties(data: unknown, filters: readonly LogPropertiesFilter[], depth = 0): unknown {
  if (depth > maxNestedLevel || typeof data !== 'object' || data === null || data instanceof Date) return data;
  if (Array.isArray(data)) return data.map((item) => replacePrivateProperties(item, filters, depth + 1));

  // A plain copy of an error would lose its message and its stack.
  const copy = (isError(data) ? copyError(data) : { ...data }) as Members;
  for (const filter of filters) {
    // Filters run in the order of registration on one copy, so a later one sees what earlier ones
    // have blanked.
    if (!filter.accept(copy)) continue;
    for (const key of filter.getPrivateProperties()) {
      // An absent key is not added, so {} stays {}.
      if (isDefined(copy[key])) copy[key] = securityReplacer;
    }
  }
  for (const key of Object.getOwnPropertyNames(copy)) {
    copy[key] = replacePrivateProperties(copy[key], filters, depth + 1);
  }
  return copy;
}

function copyError(error: Error): object {
  // The original may be frozen, so blanking needs a new object. That is a plain Error, hence the
  // name is set on it to keep, say, "TypeError", and the stack to keep the place of the failure.
  return Object.assign(new Error(error.message), error, { name: error.name, stack: error.stack });
}
