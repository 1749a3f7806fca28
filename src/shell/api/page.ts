import type { EventSource } from './events';
import type { Rectangle } from './geometry';
import type { Guest, GuestAttributes, GuestSettings } from './guest';

export interface PageOptions {
  /** The file of a script that runs before the page's own, after every load, and may use `#shell/bridge`. */
  bridgeScript?: string;
  /** The bridge script runs in a world of its own; by default true. */
  isolated?: boolean;
  /** The page may embed foreign pages, with the element of `#shell/guest-element`. */
  guests?: boolean;
  /** False refuses them. The browser knows no windows here, so while this one lives no other can download either. */
  downloads?: boolean;
  /** Timers are slowed while the window is hidden. One window that says false decides for all. */
  backgroundThrottling?: boolean;
}

export interface ContextMenuRequest {
  selectionText: string;
  isEditable: boolean;
  editFlags: Record<'canUndo' | 'canRedo' | 'canCut' | 'canCopy' | 'canPaste' | 'canSelectAll', boolean>;
  misspelledWord: string;
  dictionarySuggestions: string[];
}

export type EditCommand = 'undo' | 'redo' | 'cut' | 'copy' | 'paste' | 'selectAll';

export interface PageEvents {
  /** *Cancelable.* The page or the user is about to leave for an address. Not raised for `load`. */
  'will-navigate': [url: string];
  /** *Cancelable.* A server sends the page on to another address. */
  'will-redirect': [url: string];
  'did-navigate': [url: string, status: number, statusText: string];
  /** A document of the top frame shows its first content. Without any, it comes with the end of the load. */
  'did-appear': [];
  /** A document of the top frame has loaded. */
  'did-finish-load': [];
  /** For any frame. The code of an aborted load is -3. */
  'did-fail-load': [code: number, description: string, url: string, isMainFrame: boolean];
  /** *Cancelable.* */
  'context-menu': [request: ContextMenuRequest];
  /** *Cancelable.* The page wants to embed a guest. Nothing has been loaded yet. */
  'will-attach-webview': [settings: GuestSettings, attributes: GuestAttributes];
  'did-attach-webview': [guest: Guest];
  /** The page sent a value that can't be read here. Its message is dropped, its request rejects. */
  'malformed-message': [channel: string];
  'devtools-opened': [];
  'render-process-gone': [details: { reason: string }];
  destroyed: [];
}

/** Pages and windows are counted apart. A number from a message may be either; the one is never the other. */
export type PageId = number & { readonly counts?: 'pages' };

/** What a window shows. Files of the application folder have `file:` addresses in every call and event. */
export interface Page extends EventSource<PageEvents> {
  readonly id: PageId;
  readonly url: string;
  /** The system's id of the page's process: known when `load` resolves and when the page asks, 0 before. */
  readonly pid: number;
  readonly destroyed: boolean;

  /**
   * Rejects with the browser's text, such as "net::ERR_CONNECTION_REFUSED". A `file:` address must lie in the
   * application folder, and may leave out ".html". A redirect that a scheme's handler takes is no failure.
   */
  load(url: string, options?: { headers?: Record<string, string> }): Promise<void>;
  /** Runs a script among the page's own and gives its value. Scripts wait until a load appears, and run in call order. */
  run(script: string): Promise<unknown>;
  /**
   * Messages wait until the page's scripts have run, and keep their order, also across a reload. Throws for a value
   * that can't be copied.
   */
  send(channel: string, ...args: unknown[]): void;
  /**
   * No page ever opens a window; the handler gets the address that it wanted to open, from a remote page only on a
   * user's action. Replaces the former one.
   */
  onNewWindow(handler: (url: string) => void): void;
  /**
   * Whether the user has just clicked or typed in a remote page; each action answers one question. Always true for the
   * application's own pages.
   * @param options.orOpening The action that opened the window counts too, until shortly after its first load.
   */
  takeUserAction(options?: { orOpening?: boolean }): boolean;
  openTools(options?: { mode?: string }): void;

  edit(command: EditCommand): void;
  replaceMisspelling(word: string): void;
}

/** A page that fills a window, unlike a guest. */
export interface WindowPage extends Page {
  /** The user has clicked or pressed a key in it since it loaded. */
  readonly hasBeenUsed: boolean;
  /** Like `send`, but only a document of that origin gets it, wherever the page goes while the message waits. */
  sendToOrigin(origin: string, channel: string, ...args: unknown[]): void;
  /** A picture of the page, or of a part of it, as a data address. Rejects while the window is minimized. */
  capture(part?: Rectangle): Promise<string>;
  /**
   * Lets the page capture one of `desktop.captureSources`: gives what `getUserMedia` takes as `chromeMediaSourceId`,
   * once and from this page only. Whether the page may is the caller's to judge.
   */
  startSharing(sourceId: string): Promise<string>;
  /** Frees what the stream needed. Also happens when the document goes. */
  stopSharing(streamId: string): void;
}
