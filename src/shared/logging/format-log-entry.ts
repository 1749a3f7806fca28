/*
 * Turns an entry into the flat list that the console and IPC processors write: label, message,
 * then the items of data, with objects as JSON and errors as text.
 */
import { isError, type LogEntry } from './log-entry';

export function jsonStringifySafe(value: unknown): string {
  // Nothing is taken out again while writing, so an object met twice side by side also becomes
  // "[Circular]" the second time.
  const written = new WeakSet<object>();
  return JSON.stringify(value, (_key, member: unknown) => {
    // JSON.stringify throws on a bigint, so 1n is written as "1".
    if (typeof member === 'bigint') return String(member);
    if (typeof member !== 'object' || member === null) return member;
    if (written.has(member)) return '[Circular]';
    written.add(member);
    // JSON alone would write most errors as "{}".
    return isError(member) ? { ...member, name: member.name, message: member.message } : member;
  });
}

function formatItem(item: unknown): unknown {
  if (isError(item)) return `${item.name} ${item.stack || item.message}`.trim();
  return typeof item === 'object' ? jsonStringifySafe(item) : item;
}

export function formatLogEntry({ label, message, data }: LogEntry): unknown[] {
  return [label, message, ...(Array.isArray(data) ? data.map(formatItem) : [data])];
}
