import type { ShellPage } from './shell-page';

/** The pages that live, by id. */
export const pages = new Map<number, ShellPage>();

export function pageOfTarget(targetId: string): ShellPage | undefined {
  return [...pages.values()].find((page) => page.targetId === targetId);
}
