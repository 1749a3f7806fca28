/** What passes between the main process and the shell's script in a page. */
import type { Encoded, Outcome } from './values';

/** Globals of the isolated world: the browser's binding towards the main process, and the way back. */
export const bindingName = 'shellPost';
export const receiverName = 'shellReceive';
/** The global through which a bridge script gets its `bridge`, before the page's scripts could see it. */
export const bridgeName = 'shellBridge';

/** Baked into a page's isolated script, which the page can't read. */
export interface IsolatedSettings {
  queryUrl: string;
  /** The page can reach the address too. */
  querySecret: string;
  /** The bridge script runs in the isolated world, not among the page's own. */
  isolated: boolean;
  reportsPaint: boolean;
  embedsGuests: boolean;
  /** Then "the top page" means the guest, a frame directly inside the window's page. */
  isGuest: boolean;
}

export interface ContextMenuFacts {
  selectionText: string;
  isEditable: boolean;
  editFlags: Record<'canUndo' | 'canRedo' | 'canCut' | 'canCopy' | 'canPaste' | 'canSelectAll', boolean>;
}

export type MenuEntry = 'separator' | { label: string; keys: string; enabled: boolean };

export interface PaintedRectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** What a canvas shows inside some boxes. In device pixels of the window, each as [x, y, width, height]. */
export interface CanvasPixels {
  boxes: number[][];
  runs: number[][];
}

/** A window's side or corner, by the points of the compass. */
export type Edge = 'n' | 's' | 'w' | 'e' | 'nw' | 'ne' | 'sw' | 'se';

/** What every frame may say. */
export type FrameSignal =
  { type: 'new-window'; url: string } | { type: 'keystroke'; keystroke: string } | { type: 'user-action' };

/** What only the top page may say. */
export type PageSignal =
  | { type: 'listening' }
  | { type: 'send'; channel: string; args: Encoded }
  | { type: 'invoke'; request: number; channel: string; args: Encoded }
  | { type: 'to-host'; messages: Encoded[]; origin: string }
  | { type: 'guest-order'; element: number; order: Encoded }
  | { type: 'title'; title: string }
  | { type: 'state-hint' }
  | { type: 'content-shown' }
  | { type: 'full-screen'; isOn: boolean }
  | { type: 'drag-start'; x: number; y: number; edge?: Edge }
  | { type: 'drag'; x: number; y: number }
  | { type: 'drag-hover'; isOver: boolean }
  | { type: 'drag-double-click' }
  | { type: 'painted'; rectangles: PaintedRectangle[] }
  | { type: 'canvas-painted'; changes: CanvasPixels[] }
  | { type: 'context-menu'; facts: ContextMenuFacts }
  | { type: 'menu-choice'; index: number };

/** Answered at once, with an `Outcome`. */
export type Query =
  | { type: 'ask'; channel: string }
  | { type: 'may-navigate'; url: string; fromTop: boolean }
  /** The page is about to ask the browser for it. */
  | { type: 'full-screen' };

export type Command =
  | { type: 'message'; channel: string; args: Encoded; origin?: string }
  | { type: 'reply'; request: number; outcome: Outcome }
  | { type: 'allow-unload' }
  | { type: 'seem-touched' }
  | { type: 'resize-grips'; shown: boolean }
  | { type: 'full-screen'; isOn: boolean }
  | { type: 'guest-notice'; element: number; notice: Encoded }
  /** The host page has heard a batch of a guest's messages. */
  | { type: 'taken' }
  | { type: 'may-close' }
  | { type: 'popup-menu'; entries: MenuEntry[] };
