import { isDeepStrictEqual } from 'node:util';
import x11, { type XEvent } from 'x11';
import type { Rectangle } from '../api/geometry';
import type { CanvasPixels } from '../common/wire';
import type { Displays } from '../desktop/displays';
import {
  type MouseAction,
  type NativeListener,
  type NativeWindow,
  type Observed,
  type WindowRequest,
  type WindowState,
  withObserved,
} from '../windows/window-state';
import { CloseRequests } from './close-requests';
import { MouseCatcher } from './mouse-catcher';
import { findScreenLock } from './screen-lock';
import { WindowShape } from './window-shape';
import { type AtomName, ask, words, type XServer } from './x-server';

const { StructureNotify, SubstructureNotify, SubstructureRedirect, PropertyChange, FocusChange } = x11.eventMask;

const stateAtoms = {
  alwaysOnTop: ['_NET_WM_STATE_ABOVE'],
  skipTaskbar: ['_NET_WM_STATE_SKIP_TASKBAR'],
  flashing: ['_NET_WM_STATE_DEMANDS_ATTENTION'],
  maximized: ['_NET_WM_STATE_MAXIMIZED_VERT', '_NET_WM_STATE_MAXIMIZED_HORZ'],
  fullScreen: ['_NET_WM_STATE_FULLSCREEN'],
} as const;
const stateNames = Object.keys(stateAtoms) as (keyof typeof stateAtoms)[];

const normalState = 1;
const iconicState = 3;
/** Window managers obey a pager, where they may refuse an application. */
const fromPager = 2;
const pointerRoot = 1;
const movingDirection = 8;
const below = 1;
const allWorkspaces = 0xffffffff;

/** WM_NORMAL_HINTS: the position is wanted as it is and means the inside of the frame; a minimum size. */
function sizeHints(minWidth: number, minHeight: number): Buffer {
  const flags = { userPosition: 1, minimumSize: 16, gravity: 512 };
  const staticGravity = 10;
  const head = [flags.userPosition | flags.minimumSize | flags.gravity, 0, 0, 0, 0, minWidth, minHeight];
  return words(...head, ...Array(10).fill(0), staticGravity);
}

const closeRequests = new CloseRequests();

/** An overlay gets the mouse from its catcher. */
const passesClicks = (state?: WindowState) => Boolean(state?.overlay || state?.ignoresMouse);

/** One of the browser's windows, steered over our own connection, so that all commands keep their order. */
export class XWindow implements NativeWindow {
  private readonly stopListening: (() => void)[];
  private readonly shape: WindowShape;
  private mouseCatcher?: MouseCatcher;
  private titleCatcher?: MouseCatcher;
  private titlePress?: MouseAction;
  private isOverTitle = false;
  /** The browser writes these too, and is overruled. */
  private readonly ownProperties = new Map<number, { name: AtomName; type: AtomName; data: Buffer }>();
  private applied?: WindowState;
  /** What the user has chosen in the window manager's menu. */
  private chosen: AtomName[] = [];
  private isDisposed = false;

  constructor(
    private readonly x: XServer,
    readonly id: number,
    private readonly displays: Displays,
    private readonly listener: NativeListener,
  ) {
    this.shape = new WindowShape(x, id);
    this.stopListening = [
      x.listen((event) => (event.wid ?? event.window) === id && this.onEvent(event)),
      closeRequests.listen(id, () => listener.closeAsked()),
    ];
    x.client.ChangeWindowAttributes(id, { eventMask: StructureNotify | PropertyChange | FocusChange });
    x.shape?.SelectInput(id, true);
  }

  async apply(wanted: WindowState, requests: ReadonlySet<WindowRequest>): Promise<void> {
    const { x, id } = this;
    // A tiling window manager minimizes nothing, so the window hides there, and focuses what asks to be raised.
    const tiles = !(await x.windowManagerKnows('_NET_WM_ACTION_MINIMIZE'));
    // GNOME, where all windows have one icon, names the application after the class of the latest.
    const sharesClass = wanted.appId !== wanted.applicationId && (await x.windowManagerName()) === 'GNOME Shell';
    // Without a taskbar button too: Mutter would not minimize it, and Xfce's taskbar would multiply the button later.
    const hides = wanted.minimized && (tiles || wanted.skipTaskbar);
    const state = hides ? { ...wanted, visible: false } : wanted;
    if (!this.applied) {
      this.withdraw();
      await x.windowManagerDone();
      if (this.isDisposed) return;
      x.client.ChangeWindowAttributes(id, { overrideRedirect: state.focusable ? 0 : 1 });
      // Or the server fills what is newly cut out with the browser's background, until the page's next frame.
      if (state.shape) x.client.ChangeWindowAttributes(id, { backgroundPixmap: 0 });
    }
    const before = this.applied;
    this.applied = state;
    this.describe(state, sharesClass ? state.applicationId : state.appId);
    if (before?.shape !== state.shape) this.cut();
    if (passesClicks(before) !== passesClicks(state)) this.shape.passClicks(passesClicks(state));

    const raises = requests.has('raise') && !(tiles && state.focusable);
    const screenLock = raises && !state.focusable && (await findScreenLock(x));

    // A window manager focuses what is no longer minimized, but not what it takes for new.
    const returnsInactive = before?.minimized && !state.minimized && !state.focused;
    if (before?.visible && state.visible && !returnsInactive) {
      this.change(before, state);
    } else {
      if (before?.visible) {
        await this.rememberChoices(before);
        this.withdraw();
      }
      if (returnsInactive) await x.windowManagerDone();
      this.place(state.normalBounds, state);
      if (state.visible) this.map(state);
    }

    if (raises) x.client.RaiseWindow(id);
    // There nobody can read it, and it is in sight as soon as the lock is gone.
    if (screenLock) x.client.ConfigureWindow(id, { sibling: screenLock, stackMode: below });
    if (state.overlay) this.catchMouse(state);
    if (requests.has('focus') && state.focused) {
      // Without the time Mutter brings nobody to a window on another workspace.
      x.tellWindowManager(id, '_NET_ACTIVE_WINDOW', fromPager, await x.time());
    }
    if (requests.has('blur') && !state.focused && before?.focused) {
      x.client.LowerWindow(id);
      x.client.SetInputFocus(pointerRoot, pointerRoot);
    }
    await x.windowManagerDone();
    if (this.isOverTitle) void this.catchTitle();
  }

  async observe(): Promise<Observed> {
    const { x, id } = this;
    if (!this.applied?.visible || !this.applied.focusable) return {};
    const [size, position, input, states] = await Promise.all([
      x.sizeOf(id),
      ask<{ destX: number; destY: number }>((reply) => x.client.TranslateCoordinates(id, x.root, 0, 0, reply)),
      ask<{ focus: number }>((reply) => x.client.GetInputFocus(reply)),
      x.list(id, '_NET_WM_STATE'),
    ]);
    if (!size || !position || !states) return {};

    const has = (name: AtomName) => states.includes(x.atoms[name]);
    const ours = (pixels: number) => Math.round(pixels / this.displays.scale);
    const bounds = {
      x: ours(position.destX),
      y: ours(position.destY),
      width: ours(size.width),
      height: ours(size.height),
    };
    const fullScreen = has('_NET_WM_STATE_FULLSCREEN');
    // While it is minimized, its frame may be anywhere on the way to the taskbar.
    const observed: Observed = has('_NET_WM_STATE_HIDDEN')
      ? { minimized: true, focused: false }
      : {
          bounds,
          minimized: false,
          focused: input?.focus === id,
          fullScreen,
          maximized: fullScreen ? this.applied.maximized : stateAtoms.maximized.every(has),
        };
    this.applied = withObserved(this.applied, observed);
    if (this.isOverTitle) void this.catchTitle();
    return observed;
  }

  dispose(): void {
    this.isDisposed = true;
    for (const stop of this.stopListening) stop();
    this.shape.dispose();
    this.mouseCatcher?.dispose();
    this.titleCatcher?.dispose();
  }

  hoverTitle(isOver: boolean): void {
    this.isOverTitle = isOver;
    this.titlePress = undefined;
    void this.catchTitle();
  }

  moveWithMouse(): boolean {
    const { x, id, titlePress, applied } = this;
    if (!titlePress || !applied) return false;
    // The window manager moves it only if it can take the mouse from whoever has got the press.
    x.client.UngrabPointer(0);
    const corner = this.inPixels(applied.bounds);
    const start = [corner.x + titlePress.x, corner.y + titlePress.y];
    x.tellWindowManager(id, '_NET_WM_MOVERESIZE', ...start, movingDirection, 1, fromPager);
    this.titlePress = undefined;
    this.passMouse({ ...titlePress, type: 'mouseReleased', pressed: false });
    return true;
  }

  cutCanvas(changes: CanvasPixels[]): void {
    this.shape.changeCanvas(changes);
  }

  /** In place of the page's icon, which the browser gives in 16 pixels only. */
  setIcon(icon: number[]): void {
    this.own('_NET_WM_ICON', 'CARDINAL', words(...icon));
  }

  private onEvent({ name, atom = 0, shaped }: XEvent): void {
    if (name === 'PropertyNotify' && atom !== this.x.atoms._NET_WM_STATE) void this.defendProperty(atom);
    // The browser drops the shape whenever the size changes.
    else if (name === 'ShapeNotify') !shaped && this.restoreShape();
    // The browser's own showing of a new window may come late.
    else if (name === 'MapNotify' && this.applied?.visible === false) this.withdraw();
    else this.listener.hinted();
  }

  private catchMouse({ visible, ignoresMouse, bounds }: WindowState): void {
    this.mouseCatcher ??= new MouseCatcher(this.x, (action) => this.passMouse(action));
    this.mouseCatcher.cover(visible && !ignoresMouse ? this.inPixels(bounds) : undefined, this.id);
  }

  private passMouse(action: MouseAction): void {
    this.listener.mouse({ ...action, x: action.x / this.displays.scale, y: action.y / this.displays.scale });
  }

  /** The browser would keep the mouse until its button is released. A maximized window is moved by hand. */
  private async catchTitle(): Promise<void> {
    const canMove = await this.x.windowManagerKnows('_NET_WM_MOVERESIZE');
    const { visible, maximized, fullScreen, bounds } = this.applied ?? {};
    const catches = canMove && this.isOverTitle && visible && !maximized && !fullScreen;
    if (this.isDisposed || (!catches && !this.titleCatcher)) return;
    const onAction = (action: MouseAction) => {
      this.titlePress = action.pressed ? action : undefined;
      this.passMouse(action);
    };
    this.titleCatcher ??= new MouseCatcher(this.x, onAction, this.id);
    this.titleCatcher.cover(catches && bounds ? { ...this.inPixels(bounds), x: 0, y: 0 } : undefined);
  }

  private describe(state: WindowState, windowClass: string): void {
    const { title, appId, frame, shadow, focusable, minimumSize, minimized } = state;
    const { width, height } = this.inPixels({ x: 0, y: 0, ...minimumSize });
    const inputAndState = 3;
    const decorations = 2;
    this.own('_NET_WM_NAME', 'UTF8_STRING', Buffer.from(title.slice(0, 1000)));
    this.own('WM_CLASS', 'STRING', Buffer.from(`${appId}\0${windowClass}\0`));
    this.own('WM_NORMAL_HINTS', 'WM_SIZE_HINTS', sizeHints(width, height));
    this.own('_MOTIF_WM_HINTS', '_MOTIF_WM_HINTS', words(decorations, 0, Number(frame), 0, 0));
    // picom would darken all that such a window covers, even where it is cut out. Others draw a cut window none.
    if (!shadow) this.own('_COMPTON_SHADOW', 'CARDINAL', words(0));
    const initialState = minimized ? iconicState : normalState;
    this.own('WM_HINTS', 'WM_HINTS', words(inputAndState, Number(focusable), initialState, 0, 0, 0, 0, 0, 0));
  }

  private async rememberChoices({ alwaysOnTop }: WindowState): Promise<void> {
    const { x, id } = this;
    const [states, workspace, tellsSticky] = await Promise.all([
      x.list(id, '_NET_WM_STATE'),
      x.list(id, '_NET_WM_DESKTOP'),
      x.windowManagerKnows('_NET_WM_STATE_STICKY'),
    ]);
    this.chosen = [];
    // Under GNOME a second screen has no workspaces, so its windows are on all of them, unasked.
    const isSticky = !tellsSticky || states?.includes(x.atoms._NET_WM_STATE_STICKY);
    if (isSticky && workspace?.[0] === allWorkspaces) this.chosen.push('_NET_WM_STATE_STICKY');
    if (!alwaysOnTop && states?.includes(x.atoms._NET_WM_STATE_ABOVE)) this.chosen.push('_NET_WM_STATE_ABOVE');
  }

  /** The window manager forgets all about a hidden window, and reads it anew now. */
  private map(state: WindowState): void {
    const { x, id } = this;
    const states = [...this.chosen, ...stateNames.flatMap((name) => (state[name] ? stateAtoms[name] : []))];
    this.write('_NET_WM_STATE', 'ATOM', words(...states.map((name) => x.atoms[name])));
    // Xfce's reads the state, others this.
    if (states.includes('_NET_WM_STATE_STICKY')) this.write('_NET_WM_DESKTOP', 'CARDINAL', words(allWorkspaces));
    if (state.focused) x.client.DeleteProperty(id, x.atoms._NET_WM_USER_TIME);
    else this.write('_NET_WM_USER_TIME', 'CARDINAL', words(0));
    x.client.MapWindow(id);
    // Mutter overlooks the initial state.
    if (state.minimized) x.tellWindowManager(id, 'WM_CHANGE_STATE', iconicState);
  }

  private change(before: WindowState, state: WindowState): void {
    const { x, id } = this;
    if (before.minimized && !state.minimized) x.client.MapWindow(id);
    for (const name of stateNames) {
      if (before[name] === state[name]) continue;
      const [first = 0, second = 0] = stateAtoms[name].map((atom) => x.atoms[atom]);
      x.tellWindowManager(id, '_NET_WM_STATE', Number(state[name]), first, second, fromPager);
    }
    const moved = !isDeepStrictEqual(before.bounds, state.bounds);
    if (moved && !state.maximized && !state.fullScreen) this.place(state.bounds, state);
    if (!before.minimized && state.minimized) x.tellWindowManager(id, 'WM_CHANGE_STATE', iconicState);
  }

  /** A minimized window is unmapped already, so the window manager is told in words as well. */
  private withdraw(): void {
    const { client, root } = this.x;
    client.UnmapWindow(this.id);
    const notice = { name: 'UnmapNotify', event: root, wid: this.id, fromConfigure: false };
    client.SendEvent(root, 0, SubstructureRedirect | SubstructureNotify, notice);
  }

  private place(bounds: Rectangle, { frame, focusable }: WindowState): void {
    const { x, y, width, height } = this.inPixels(bounds);
    // Window managers take a frameless window that fills its display for one in full screen, and keep it above all.
    const seemsFullScreen = !frame && focusable && isDeepStrictEqual(bounds, this.displays.matching(bounds).bounds);
    this.x.client.MoveResizeWindow(this.id, x, y, width, seemsFullScreen ? height - 1 : height);
  }

  private restoreShape(): void {
    if (this.applied?.shape) this.cut();
    if (passesClicks(this.applied)) this.shape.passClicks(true);
  }

  private cut(): void {
    this.shape.setParts(this.applied?.shape ?? []);
  }

  /** Within what the protocol's 16 bits can hold. */
  private inPixels({ x, y, width, height }: Rectangle): Rectangle {
    const pixels = (value: number, least: number) =>
      Math.min(Math.max(Math.round(value * this.displays.scale), least), 32_000);
    return { x: pixels(x, -32_000), y: pixels(y, -32_000), width: pixels(width, 1), height: pixels(height, 1) };
  }

  private own(name: AtomName, type: AtomName, data: Buffer): void {
    if (this.ownProperties.get(this.x.atoms[name])?.data.equals(data)) return;
    this.ownProperties.set(this.x.atoms[name], { name, type, data });
    this.write(name, type, data);
  }

  private async defendProperty(atom: number): Promise<void> {
    const name = this.ownProperties.get(atom)?.name;
    const actual = name && (await this.x.property(this.id, name));
    const wanted = this.ownProperties.get(atom);
    if (actual && wanted && !actual.equals(wanted.data)) this.write(wanted.name, wanted.type, wanted.data);
  }

  private write(name: AtomName, type: AtomName, data: Buffer): void {
    const { client, atoms } = this.x;
    client.ChangeProperty(0, this.id, atoms[name], atoms[type], type.endsWith('STRING') ? 8 : 32, data);
  }
}
