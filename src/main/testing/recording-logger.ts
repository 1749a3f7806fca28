import { format } from 'node:util';
import type { Logger } from '#shared/logging/prefixed-logger';

/** Keeps each entry as the console would print it. */
export function recordingLogger(): Logger & { lines: string[]; count(text: string): number } {
  const lines: string[] = [];
  const record = (...parts: unknown[]) => lines.push(format(...parts));
  const count = (text: string) => lines.filter((line) => line.includes(text)).length;
  return { debug: record, info: record, warn: record, error: record, system: record, lines, count };
}
