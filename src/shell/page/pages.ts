/*
 * Holds the registries of pages and guests, and hands out ids that count up from 1 and never
 * repeat while the process runs.
 */
import type { PageId } from '../api/page';
import type { GuestPage } from '../guest/guest-page';
import type { ShellPage } from './shell-page';

/** The windows' pages that live, by id. */
export const pages = new Map<PageId, ShellPage>();
export const guests = new Map<PageId, GuestPage>();

let lastId = 0;
export const nextPageId = (): PageId => ++lastId;

export function pageOfTarget(targetId: string): ShellPage | undefined {
  return [...pages.values()].find((page) => page.targetId === targetId);
}
