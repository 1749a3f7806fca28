import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { CORE_API } from '../registry/plugin-context';
import { Today } from './today';

const formats = new Map<string, Intl.DateTimeFormat>();

/** Keeps each format, which takes far longer to make than to use. In UTC, as it would stay in a time zone that is left. */
function write(date: Date, language: string | undefined, parts: Intl.DateTimeFormatOptions): string {
  const key = JSON.stringify([language, parts]);
  const format = formats.get(key) ?? new Intl.DateTimeFormat(language, { ...parts, timeZone: 'UTC' });
  formats.set(key, format);
  return format.format(date.getTime() - date.getTimezoneOffset() * 60_000);
}

/** Today's times go without a date. Other days go without a time, unless `full`. */
function formatTime(time: string, language: string | undefined, full: boolean, today: Date): string {
  const date = new Date(time);
  if (Number.isNaN(date.getTime())) return '';
  const clock = { hour: 'numeric', minute: '2-digit' } as const;
  if (date.toDateString() === today.toDateString()) return write(date, language, clock);
  const year = date.getFullYear() === today.getFullYear() ? undefined : 'numeric';
  return write(date, language, { day: 'numeric', month: 'short', year, ...(full ? clock : {}) });
}

/** A template that calls the result follows the language and the day. */
export function injectTimeFormat(): (time: string, full?: boolean) => string {
  const language = toSignal(inject(CORE_API).languageService.language$);
  const today = toSignal(inject(Today).start$, { requireSync: true });
  return (time, full = false) => formatTime(time, language(), full, new Date(today()));
}
