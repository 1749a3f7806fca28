/** What passes between a guest's element and the main process. */

/** The element's events, each with its `detail`. */
export interface GuestNews {
  /**
   * *Cancelable.* The guest or the user is about to leave for an address. Not raised for `load` or a redirect.
   * `byUser`: a click or key in the guest stands behind it. It does so for one canceled navigation.
   */
  'will-navigate': { url: string; byUser: boolean };
  'navigation-started': { url: string; inPlace: boolean };
  /** A new document is there. One that didn't come over the network has the status 200. */
  'navigation-completed': { url: string; status: number };
  'load-finished': undefined;
  /** Not for a navigation that was canceled or overtaken. */
  'load-failed': { url: string; description: string };
  crashed: undefined;
  /** From the guest's `sendToHost`. `origin` is that of the document which sent it, and can't be forged by it. */
  'guest-message': { channel: string; args: unknown[]; origin: string };
}

export interface GuestRequest {
  src: string;
  partition: string;
  preferences: string;
  allowPopups: boolean;
  disableWebSecurity: boolean;
}

export type GuestOrder =
  | { type: 'attach'; request: GuestRequest }
  | { type: 'load'; number: number; url: string; headers?: Record<string, string> }
  | { type: 'stop' }
  | { type: 'send'; channel: string; args: unknown[] }
  | { type: 'remove' };

export type GuestNotice =
  | { type: 'attached'; pageId: number }
  | { type: 'event'; name: keyof GuestNews; detail: unknown }
  | { type: 'messages'; messages: GuestNews['guest-message'][] }
  | { type: 'load-ended'; number: number; failure?: string }
  | { type: 'closed' };

/**
 * Ties an element to the frame that it has made just now.
 * @param hear Gives false for an event that was canceled.
 */
export type ConnectGuest = (hear: (notice: GuestNotice) => boolean) => (order: GuestOrder) => void;
