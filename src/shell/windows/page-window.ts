/*
 * Joins a native window, the page in it and a model of its state into the window that the
 * application handles. Methods that alter the window go through `change` or `spread` to the model,
 * whose callback in the constructor tells the page and raises the events. Opening goes on in the
 * background after construction, and what is asked for meanwhile is kept in the model until the
 * native window is attached. However a window goes, `end` runs once, and later changes are
 * ignored.
 */
import type { Point, Rectangle, Size } from '../api/geometry';
import type { MenuItem } from '../api/menu';
import type { ShellWindow, WindowAbilities, WindowEvents, WindowId, WindowOptions } from '../api/window';
import type { Browser } from '../browser/browser';
import { TargetClosedError } from '../browser/connection';
import type { Displays } from '../desktop/displays';
import { Emitter } from '../emitter';
import type { PageHost } from '../page/page-host';
import { ShellPage } from '../page/shell-page';
import { leaveRoomForFrame } from './room-for-frame';
import { type Drag, startDrag } from './window-drag';
import { WindowModel } from './window-model';
import type { WindowOpener } from './window-opener';
import { eventsBetween, type WindowRequest, type WindowState } from './window-state';

export interface WindowSurroundings {
  browser: Browser;
  opener: WindowOpener;
  displays: Displays;
  fullScreenMaximizes: boolean;
  /** Comes before the window's own `closed`. */
  onClosed(): void;
}

/**
 * An 800 by 600 window in an area of 1400 by 770 that begins at 0, 30 comes to 300, 115. One
 * larger than the area begins at its corner instead of outside it.
 */
const centered = ({ width, height }: Size, area: Rectangle): Point => ({
  x: area.x + Math.round(Math.max(area.width - width, 0) / 2),
  y: area.y + Math.round(Math.max(area.height - height, 0) / 2),
});

/** Whole pixels, at least the minimum size. What is missing or no number stays as it was. */
function changedBounds(bounds: Rectangle, changes: Partial<Rectangle>, minimum: Size): Rectangle {
  const value = (name: keyof Rectangle) =>
    Math.round(Number.isFinite(changes[name]) ? Number(changes[name]) : bounds[name]);
  return {
    x: value('x'),
    y: value('y'),
    width: Math.max(value('width'), minimum.width, 1),
    height: Math.max(value('height'), minimum.height, 1),
  };
}

/** How long a window waits for its page. */
const patienceMs = 5000;

/**
 * A minimized window stays `visible` in the state, so both flags count.
 */
const isOnScreen = ({ visible, minimized }: WindowState) => visible && !minimized;

/**
 * The state begins hidden and without focus whatever the options say. The constructor shows the
 * window afterwards, so that this passes through the model as a change and raises events.
 */
function initialState(options: WindowOptions, appId: string, displays: Displays): WindowState {
  const { frame = true, hasShadow: shadow = true, minWidth = 0, minHeight = 0 } = options;
  const least = { width: minWidth, height: minHeight };
  const sized = changedBounds({ x: 0, y: 0, width: 800, height: 600 }, options, least);
  const middle = { ...sized, ...centered(sized, displays.primary.workArea) };
  // The size is settled first because centering needs it. A given `x` or `y` then replaces the
  // centered one, each on its own, unless `center` is set.
  const wanted = options.center ? middle : changedBounds(middle, options, least);
  const bounds = frame ? leaveRoomForFrame(wanted, displays.frame, displays.matching(wanted).workArea) : wanted;
  // Room for the frame may have cut the window below its wanted minimum. With 745 pixels left of a
  // minimum height of 760, the minimum becomes 745, or the next `setBounds` would push the frame
  // off the display again.
  const minimumSize = { width: Math.min(minWidth, bounds.width), height: Math.min(minHeight, bounds.height) };
  return {
    bounds,
    normalBounds: bounds,
    minimumSize,
    title: options.title ?? appId,
    appId,
    applicationId: appId,
    frame,
    shadow,
    focusable: options.focusable ?? !options.overlay,
    overlay: options.overlay ?? false,
    resizable: options.resizable ?? true,
    ignoresMouse: false,
    visible: false,
    focused: false,
    minimized: false,
    maximized: false,
    fullScreen: false,
    alwaysOnTop: options.alwaysOnTop ?? false,
    skipTaskbar: options.skipTaskbar ?? false,
    flashing: false,
    shape: options.transparent ? [] : undefined,
  };
}

/** What is kept but has no effect here. */
interface Recorded extends WindowAbilities {
  level?: string;
  overlayIcon?: { image: string; description: string };
  titleBarButtons?: boolean;
  forwardsMouse?: boolean;
  onAllWorkspaces?: boolean;
}

/** A native window and the page in it. */
export class PageWindow extends Emitter<WindowEvents> implements ShellWindow {
  readonly page: ShellPage;
  destroyed = false;
  /** When it last got the focus or was told to. */
  focusedAt = 0;
  private readonly model: WindowModel;
  private readonly recorded: Recorded = {};
  /**
   * Gives the target's id, or nothing if the window or its target went while opening.
   */
  private readonly opened: Promise<string | undefined>;
  private redrawIcon?: (overlay?: string) => void;
  /**
   * Set once the listeners have agreed, so that another `close()` doesn't ask them again.
   */
  private closing = false;

  constructor(
    readonly id: WindowId,
    private readonly options: WindowOptions,
    appId: string,
    private readonly surroundings: WindowSurroundings,
  ) {
    super();
    const { browser, displays, fullScreenMaximizes } = surroundings;
    // The callback uses `this.page`, which is assigned only below, so nothing may change the state
    // before that.
    this.model = new WindowModel(initialState(options, appId, displays), (from, to) => {
      if (to.focused && !from.focused) this.focusedAt = performance.now();
      if (isOnScreen(from) && !isOnScreen(to)) this.page.concealed();
      if (this.hasGrips(from) !== this.hasGrips(to)) this.page.showResizeGrips(this.hasGrips(to));
      if (from.fullScreen && !to.fullScreen) this.page.followFullScreen(false);
      // The browser would take a window that comes back in full screen for a minimized one, and leave it empty.
      if (!from.minimized && to.minimized && to.fullScreen) this.fullScreen(false);
      // Asked anew for each event, because a listener may destroy the window and nothing should
      // follow its `closed`.
      for (const event of eventsBetween(from, to, fullScreenMaximizes)) if (!this.destroyed) this.raise(event);
    });
    this.page = new ShellPage(browser, this.pageHost(), { ...options.page, transparent: options.transparent });
    // Or nothing on that display could be clicked any more.
    if (options.overlay) this.page.on('render-process-gone', () => this.hide());
    // Before showing, so that the window already has the display's size when it becomes visible.
    if (options.fullScreen) this.fullScreen(true);
    if (options.show ?? true) this.show();
    this.opened = this.open().catch((error) => {
      if (this.destroyed || error instanceof TargetClosedError) return undefined;
      // So that nobody waits for a page that will never be.
      this.end();
      throw error;
    });
  }

  get title() {
    return this.state.title;
  }

  get visible() {
    return this.state.visible;
  }

  get focused() {
    return this.state.focused;
  }

  get minimized() {
    return this.state.minimized;
  }

  get maximized() {
    return this.state.maximized;
  }

  get isFullScreen() {
    return this.state.fullScreen;
  }

  show(): void {
    // The model's callback notes the time only when the focus is gained. A window that has it
    // already must count as the latest, too.
    if (this.state.focusable) this.focusedAt = performance.now();
    this.change({ visible: true, minimized: false, focused: this.state.focusable }, 'raise', 'focus');
  }

  showInactive(): void {
    this.change({ visible: true, minimized: false }, 'raise');
  }

  hide(): void {
    this.change({ visible: false, focused: false });
  }

  /**
   * A hidden window stays hidden, but a minimized one comes back, because `show` clears that flag.
   */
  focus(): void {
    if (this.visible) this.show();
  }

  blur(): void {
    this.change({ focused: false }, 'blur');
  }

  minimize(): void {
    this.change({ minimized: true, focused: false });
  }

  /**
   * Goes back one step at a time: a window minimized while maximized is maximized again first, and
   * only a second call gives it its normal size. A hidden one loses the flag without appearing.
   */
  restore(): void {
    if (!this.minimized) this.unmaximize();
    else if (this.visible) this.show();
    else this.change({ minimized: false });
  }

  maximize(): void {
    this.spread({ maximized: true, minimized: false });
  }

  unmaximize(): void {
    this.spread({ maximized: false });
  }

  /**
   * The page is told here only of entering. Leaving is told by the model's callback, since
   * `setBounds` ends full screen without coming through here.
   */
  fullScreen(flag: boolean): void {
    this.spread({ fullScreen: flag });
    if (flag) this.page.followFullScreen(true);
  }

  center(): void {
    const { bounds } = this.state;
    this.setBounds(centered(bounds, this.surroundings.displays.matching(bounds).workArea));
  }

  moveTop(): void {
    this.change({}, 'raise');
  }

  /** @returns False when a listener refused. */
  close(): boolean {
    if (this.destroyed || this.closing) return true;
    if (!this.raise('close')) return false;
    this.closing = true;
    // A page can be closed only once it has been opened. The window itself ends later, when the
    // browser reports the target as destroyed.
    void this.opened.then(() => this.destroyed || this.page.close());
    return true;
  }

  /**
   * Asks no listener and doesn't wait for the browser: `closed` is raised before this returns,
   * even if the window is still opening.
   */
  destroy(): void {
    if (this.destroyed) return;
    const { browser } = this.surroundings.browser.connection;
    // It fails only when the page has gone already.
    this.opened.then(async (targetId) => targetId && browser.send('Target.closeTarget', { targetId })).catch(() => {});
    this.end();
  }

  /**
   * A copy, so that a caller who alters it doesn't alter the state.
   */
  getBounds(): Rectangle {
    return { ...this.state.bounds };
  }

  getNormalBounds(): Rectangle {
    return { ...this.state.normalBounds };
  }

  setBounds(changes: Partial<Rectangle>): void {
    // Starts from the normal bounds, because moving or sizing ends maximizing and full screen. A
    // window of 800 by 600 that is maximized to 1400 by 770 is 800 by 600 again after
    // `setPosition`.
    const bounds = changedBounds(this.state.normalBounds, changes, this.state.minimumSize);
    this.change({ bounds, normalBounds: bounds, maximized: false, fullScreen: false });
  }

  getPosition(): [number, number] {
    return [this.state.bounds.x, this.state.bounds.y];
  }

  setPosition(x: number, y: number): void {
    this.setBounds({ x, y });
  }

  getSize(): [number, number] {
    return [this.state.bounds.width, this.state.bounds.height];
  }

  setSize(width: number, height: number): void {
    this.setBounds({ width, height });
  }

  // The frame belongs to the window manager and lies outside the bounds.
  readonly setContentSize = this.setSize;

  setMinimumSize(width: number, height: number): void {
    const minimumSize = { width, height };
    // Grows a window that is now too small: 800 by 600 with a minimum of 900 by 500 becomes 900 by
    // 600. Through `spread`, a maximized window keeps its display's area and grows only once it is
    // restored.
    this.spread({ minimumSize, normalBounds: changedBounds(this.state.normalBounds, {}, minimumSize) });
  }

  alwaysOnTop(flag: boolean, level?: string): void {
    this.recorded.level = level;
    this.change({ alwaysOnTop: flag });
  }

  allow({ resizable = this.state.resizable, ...others }: WindowAbilities): void {
    // Of the abilities, only `resizable` is part of the state. The others are merged, so what an
    // earlier call set and this one leaves out remains.
    Object.assign(this.recorded, others);
    this.change({ resizable });
  }

  onAllWorkspaces(flag: boolean): void {
    this.recorded.onAllWorkspaces = flag;
  }

  showTitleBarButtons(flag: boolean): void {
    this.recorded.titleBarButtons = flag;
  }

  ignoreMouse(flag: boolean, options?: { forward?: boolean }): void {
    this.recorded.forwardsMouse = flag && options?.forward;
    this.change({ ignoresMouse: flag });
  }

  nativeHandle(): Uint8Array {
    const { nativeId } = this.model;
    // Four bytes in the machine's own order, or none while there is no native id.
    return new Uint8Array(Uint32Array.from(nativeId ? [nativeId] : []).buffer);
  }

  skipTaskbar(flag: boolean): void {
    this.change({ skipTaskbar: flag });
  }

  flash(flag: boolean): void {
    this.change({ flashing: flag });
  }

  overlayIcon(image: string | undefined, description: string): void {
    this.recorded.overlayIcon = image === undefined ? undefined : { image, description };
    // Before the window has opened there is nothing to redraw with, and `open` draws the recorded
    // icon later.
    if (!this.destroyed) this.redrawIcon?.(image);
  }

  setAppId(id: string): void {
    this.change({ appId: id });
  }

  setMenu(items: readonly MenuItem[] | undefined): void {
    this.page.setMenu(items);
  }

  popupMenu(items: readonly MenuItem[]): void {
    this.page.popupMenu(items);
  }

  /** All that a test may want to know. */
  report() {
    const { id, page, options, state, recorded, model } = this;
    return { id, nativeId: model.nativeId, pageId: page.id, url: page.url, options, ...state, ...recorded };
  }

  private get state(): WindowState {
    return this.model.state;
  }

  private hasGrips({ resizable, frame, maximized, fullScreen }: WindowState): boolean {
    return resizable && !frame && !maximized && !fullScreen;
  }

  private change(changes: Partial<WindowState>, ...requests: WindowRequest[]): void {
    if (!this.destroyed) this.model.change(changes, ...requests);
  }

  /** A change that decides how much of its display the window takes. */
  private spread(changes: Partial<WindowState>): void {
    // Works on the state as it will be. Full screen goes before maximized, and that before the
    // normal bounds, so a maximized window that leaves full screen fills the work area again. The
    // normal bounds survive both.
    const { fullScreen, maximized, normalBounds, bounds } = { ...this.state, ...changes };
    const display = this.surroundings.displays.matching(bounds);
    this.change({ ...changes, bounds: fullScreen ? display.bounds : maximized ? display.workArea : normalBounds });
  }

  private async open(): Promise<string> {
    const { connection } = this.surroundings.browser;
    const { opener } = this.surroundings;
    const { native, targetId, redrawIcon } = await opener.open(this.options.icon, {
      hinted: () => this.model.hint(),
      mouse: (action) => this.page.dispatchMouse(action),
      closeAsked: () => void this.closeIfSilent(),
    });
    // Destroyed while it was opening: the model never gets the native window, so it is disposed of
    // here. The id is still returned, because `destroy` waits for it to close the target.
    if (this.destroyed) {
      native.dispose();
      return targetId;
    }
    this.redrawIcon = redrawIcon;
    if (this.recorded.overlayIcon) redrawIcon?.(this.recorded.overlayIcon.image);
    // Not the session's `detached`, which also comes when the whole browser dies.
    const onDestroyed = (event: { targetId: string }) => {
      if (event.targetId !== targetId) return;
      connection.browser.off('Target.targetDestroyed', onDestroyed);
      this.end();
    };
    // Listens before attaching, so that a target which goes in the meantime still ends the window.
    connection.browser.on('Target.targetDestroyed', onDestroyed);
    // The page gets its size first, so that it is laid out only once.
    const [target] = await Promise.all([connection.attach(targetId), this.model.attach(native)]);
    // A page that never shows anything can at least be seen to do so.
    setTimeout(() => this.model.reveal(), patienceMs).unref();
    if (!this.destroyed) await this.page.attach(target, targetId);
    return targetId;
  }

  /** As if the page had passed the user's wish on. */
  private async closeIfSilent(): Promise<void> {
    // The answer takes time, in which the window may have been destroyed. A listener can refuse
    // here as in `close`, but a silent page isn't asked and its target is closed directly.
    if ((await this.page.isSilent()) && !this.destroyed && this.raise('close')) this.destroy();
  }

  private end(): void {
    if (this.destroyed) return;
    // Must come before `destroyed` is set, or `change` would ignore it and the listeners would
    // never hear that the window was hidden.
    this.change({ visible: false, focused: false });
    this.destroyed = true;
    this.model.detach();
    this.surroundings.onClosed();
    this.page.dispose();
    this.raise('closed');
  }

  private pageHost(): PageHost {
    let hasLoaded = false;
    let drag: Drag | undefined;
    return {
      window: this,
      closeAsked: () => this.close(),
      appeared: () => this.model.reveal(),
      loaded: () => {
        // Needed after every load, while `ready-to-show` comes only after the first.
        if (this.hasGrips(this.state)) this.page.showResizeGrips(true);
        if (hasLoaded) return;
        hasLoaded = true;
        this.raise('ready-to-show');
      },
      titleChanged: (title) => title && this.change({ title }),
      dragStarted: (pointInPage, edge) => {
        // Dragging an edge is always computed here. Moving the whole window is left to the native
        // side if that takes it on, and then `drag` stays empty and the offsets are ignored.
        drag = edge || !this.model.moveWithMouse() ? startDrag(this.state, pointInPage, edge) : undefined;
      },
      draggedBy: (offset) => {
        // Empty also while a maximized window is held, until the mouse has gone far enough to
        // restore it.
        const bounds = drag?.(offset);
        if (bounds) this.setBounds(bounds);
      },
      dragRegionHovered: (isOver) => this.model.hoverTitle(isOver),
      dragRegionDoubleClicked: () => {
        if (this.options.titleBarStyle) return;
        // What `allow` was told last goes before the option the window was created with.
        if (this.recorded.maximizable ?? this.options.maximizable ?? true) this.spread({ maximized: !this.maximized });
      },
      stateHinted: () => this.model.hint(),
      filled: (isOn) => this.fullScreen(isOn),
      painted: (shape) => this.options.transparent && this.change({ shape }),
      canvasPainted: (changes) => this.options.transparent && this.model.cutCanvas(changes),
    };
  }
}
