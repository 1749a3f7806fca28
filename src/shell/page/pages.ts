import type { GuestPage } from '../guest/guest-page';
import type { ShellPage } from './shell-page';

/** The windows' pages that live, by id. */
export const pages = new Map<number, ShellPage>();
export const guests = new Map<number, GuestPage>();

let lastId = 0;
export const nextPageId = (): number => ++lastId;

export function pageOfTarget(targetId: string): ShellPage | undefined {
  return [...pages.values()].find((page) => page.targetId === targetId);
}
