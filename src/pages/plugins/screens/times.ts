import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { CORE_API } from '../registry/plugin-context';
import { Today } from './today';

/** Today's times go without a date. Other days go without a time, unless `full`. */
function formatTime(time: string, language: string | undefined, full: boolean, today: Date): string {
  const date = new Date(time);
  if (Number.isNaN(date.getTime())) return '';
  const clock = { hour: 'numeric', minute: '2-digit' } as const;
  if (date.toDateString() === today.toDateString()) return date.toLocaleString(language, clock);
  const year = date.getFullYear() === today.getFullYear() ? undefined : 'numeric';
  return date.toLocaleString(language, { day: 'numeric', month: 'short', year, ...(full ? clock : {}) });
}

/** A template that calls the result follows the language and the day. */
export function injectTimeFormat(): (time: string, full?: boolean) => string {
  const language = toSignal(inject(CORE_API).languageService.language$);
  const today = toSignal(inject(Today).start$, { requireSync: true });
  return (time, full = false) => formatTime(time, language(), full, new Date(today()));
}
