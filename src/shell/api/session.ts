import type { EventSource } from './events';

export interface Cookie {
  name: string;
  value: string;
  domain: string;
  path: string;
  secure: boolean;
}

export type DeviceType = 'hid' | 'usb' | 'serial' | 'bluetooth';

export interface SessionEvents {
  'spellcheck-dictionary-initialized': [language: string];
  'spellcheck-dictionary-download-begin': [language: string];
  'spellcheck-dictionary-download-success': [language: string];
  'spellcheck-dictionary-download-failure': [language: string];
}

/** The one web session that all windows share. */
export interface Session extends EventSource<SessionEvents> {
  /** Can be set only before `app.ready()`. */
  userAgent: string;

  readonly cookies: {
    list(): Promise<Cookie[]>;
    remove(url: string, name: string): Promise<void>;
    clear(): Promise<void>;
  };

  /**
   * Removes cookies and storage of every origin that a guest with this partition has shown, also in earlier runs, and
   * empties the cache. A guest of another partition that shows such an origin loses them too. Needs an open window.
   */
  clearPartition(name: string): Promise<void>;

  /**
   * Takes a page's jump or redirect to a scheme, named without its colon; the old page stays.
   * will-navigate comes first, and when that is prevented the handler isn't called.
   */
  onScheme(name: string, handler: (url: string) => void): void;
  hasScheme(name: string): boolean;
  removeScheme(name: string): void;

  /** The kinds of device that pages may ask for; by default none. Only before `app.ready()`. */
  allowDevices(types: readonly DeviceType[]): void;

  /** Sets these headers on every later request of all windows, in place of those given before. */
  setHeaders(headers: Record<string, string>): Promise<void>;

  /**
   * No page gets the camera or the microphone, unless its origin has been allowed here.
   * @returns What takes this permission back; the origin loses them with the last one.
   */
  allowMedia(origin: string): () => void;

  readonly spellchecker: {
    readonly offered: readonly string[];
    readonly chosen: readonly string[];
    /** Throws for a language that isn't offered. */
    choose(languages: readonly string[]): void;
  };
}
