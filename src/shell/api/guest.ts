import type { EventSource } from './events';
import type { Page, PageEvents } from './page';

/** Listeners of will-attach-webview may change these. The flags are only recorded: a guest is always a web page. */
export interface GuestSettings {
  /** As for a window's page, but its `bridge` reaches the embedding page alone. */
  bridgeScript?: string;
  /** The element's attribute of that name, which means nothing to the shell. */
  readonly preferences: string;
  /** Scripts reach files and processes. */
  systemAccess?: boolean;
  systemAccessInWorkers?: boolean;
  systemAccessInFrames?: boolean;
  /** A secure page runs what it fetched without transport security. */
  insecureContent?: boolean;
}

/** What the element asks for. Its page chose all of it. Likewise only recorded from `disableWebSecurity` on. */
export interface GuestAttributes {
  readonly src: string;
  readonly partition: string;
  readonly allowPopups: boolean;
  disableWebSecurity: boolean;
  /** Scripts call objects of the main process. */
  remoteObjects?: boolean;
  systemAccess?: boolean;
  systemAccessInFrames?: boolean;
}

export interface GuestEvents extends PageEvents {
  /** Also for `load`. A navigation in place keeps the document. */
  'did-start-navigation': [url: string, inPlace: boolean];
}

/**
 * A foreign page inside a window's page, which shows it with the element of `#shell/guest-element`. It is a sandboxed
 * frame, and so:
 *
 * - it can't navigate or close the window, and has no `alert`, `confirm` or `prompt`, which would stop the window;
 * - guests of one site share a process, and those of one origin their storage, whatever their partitions;
 * - it gets only cookies marked `SameSite=None`, so some sign-ins fail in it;
 * - it can't have a plain http address, except on this machine.
 *
 * Headers that forbid framing don't count for the guest itself. Schemes' handlers never hear of it.
 */
export type Guest = EventSource<GuestEvents> &
  Omit<Page, keyof EventSource<PageEvents>> & {
    /** Runs the page's `beforeunload` handlers, and destroys the guest unless one of them refuses. */
    closeGently(): void;
  };
