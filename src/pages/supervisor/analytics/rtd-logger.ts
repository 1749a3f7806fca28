/*
 * Writes messages to the browser console, with a prefix that names their source.
 */
import { Injectable } from '@angular/core';

/** All that a log may say of a credential. */
export const presenceOf = (secret: string | undefined) => ({ isPresent: Boolean(secret), length: secret?.length ?? 0 });

/**
 * Without a source the prefix is `[RTD][Main]`; further arguments go to the console as they are.
 */
const writer =
  (level: 'info' | 'log' | 'warn' | 'error') =>
  (message: string, source?: string, ...data: unknown[]): void =>
    console[level](`[RTD][${source || 'Main'}] ${message}`, ...data);

@Injectable()
export class RtdLogger {
  readonly info = writer('info');
  readonly log = writer('log');
  readonly warn = writer('warn');
  readonly error = writer('error');
}
