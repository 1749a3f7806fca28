import x11, { type Client, type Composite, type Render, type Reply, type Shape, type XDisplay, type XEvent } from 'x11';
import type { Point, Size } from '../api/geometry';

const atomNames = [
  'ATOM',
  'CARDINAL',
  'STRING',
  'UTF8_STRING',
  'WM_CHANGE_STATE',
  'WM_CLASS',
  'WM_DELETE_WINDOW',
  'WM_HINTS',
  'WM_NAME',
  'WM_NORMAL_HINTS',
  'WM_SIZE_HINTS',
  'WM_STATE',
  '_COMPTON_SHADOW',
  '_MOTIF_WM_HINTS',
  '_NET_ACTIVE_WINDOW',
  '_NET_CLIENT_LIST',
  '_NET_SUPPORTED',
  '_NET_SUPPORTING_WM_CHECK',
  '_NET_WM_ACTION_MINIMIZE',
  '_NET_FRAME_EXTENTS',
  '_NET_REQUEST_FRAME_EXTENTS',
  '_NET_WM_DESKTOP',
  '_NET_WM_ICON',
  '_NET_WM_MOVERESIZE',
  '_NET_WM_NAME',
  '_NET_WM_PID',
  '_NET_WM_STATE',
  '_NET_WM_STATE_ABOVE',
  '_NET_WM_STATE_DEMANDS_ATTENTION',
  '_NET_WM_STATE_FULLSCREEN',
  '_NET_WM_STATE_HIDDEN',
  '_NET_WM_STATE_MAXIMIZED_HORZ',
  '_NET_WM_STATE_MAXIMIZED_VERT',
  '_NET_WM_STATE_SKIP_TASKBAR',
  '_NET_WM_STATE_STICKY',
  '_NET_WM_USER_TIME',
  '_NET_WM_WINDOW_OPACITY',
  '_NET_WM_WINDOW_TYPE',
  '_NET_WM_WINDOW_TYPE_DESKTOP',
  '_NET_WM_WINDOW_TYPE_DOCK',
] as const;

export type AtomName = (typeof atomNames)[number];

/** A request's reply. Undefined when the server refuses, as it does for a window that has just gone. */
export function ask<Value>(request: (reply: Reply<Value>) => void): Promise<Value | undefined> {
  return new Promise((resolve) => request((error, value) => resolve(error ? undefined : value)));
}

export const words = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer);

/** Our own connection to the display, for what the browser doesn't offer. */
export class XServer {
  readonly client: Client;
  readonly root: number;
  private readonly marker: number;
  private markerPosition = 0;
  private lastWait: Promise<unknown> = Promise.resolve();

  private constructor(
    readonly display: XDisplay,
    readonly atoms: Record<AtomName, number>,
    readonly shape: Shape | undefined,
  ) {
    this.client = display.client.setMaxListeners(0);
    this.root = display.screen[Number(this.client.screenNum)]?.root ?? 0;
    this.marker = this.client.AllocID();
    this.client.CreateWindow(this.marker, this.root, 0, 0, 1, 1);
    const { StructureNotify, PropertyChange } = x11.eventMask;
    this.client.ChangeWindowAttributes(this.marker, { eventMask: StructureNotify | PropertyChange });
  }

  /** Undefined when there is no display, or it can't be reached. */
  static async connect(): Promise<XServer | undefined> {
    if (!process.env.DISPLAY) return undefined;
    const display = await new Promise<XDisplay | undefined>((resolve) => {
      // Windows vanish at any time, so later errors are routine. When the server goes, the browser ends, and we with it.
      x11
        .createClient({ shm: false, disableBigRequests: true }, (_error, connected) => resolve(connected))
        .on('error', () => resolve(undefined));
    }).catch(() => undefined);
    if (!display) return undefined;

    const { client } = display;

    const [shape, ...ids] = await Promise.all([
      ask<Shape>((reply) => client.require('shape', reply)),
      ...atomNames.map((name) => ask<number>((reply) => client.InternAtom(false, name, reply))),
    ]);
    const atoms = Object.fromEntries(atomNames.map((name, index) => [name, ids[index]]));
    return new XServer(display, atoms as Record<AtomName, number>, shape);
  }

  /** @returns What stops the listening. */
  listen(listener: (event: XEvent) => void): () => void {
    this.client.on('event', listener);
    return () => this.client.off('event', listener);
  }

  async property(window: number, name: AtomName): Promise<Buffer | undefined> {
    const property = await ask<{ data: Buffer }>((reply) =>
      this.client.GetProperty(0, window, this.atoms[name], 0, 0, 65_536, reply),
    );
    return property?.data;
  }

  /** A property that lists atoms or windows. */
  async list(window: number, name: AtomName): Promise<number[] | undefined> {
    const data = await this.property(window, name);
    return data && [...new Uint32Array(Uint8Array.from(data).buffer)];
  }

  async pointer(): Promise<Point | undefined> {
    const pointer = await ask<{ rootX: number; rootY: number }>((reply) => this.client.QueryPointer(this.root, reply));
    return pointer && { x: pointer.rootX, y: pointer.rootY };
  }

  /** What the window manager draws around a window. Undefined where it tells that only of windows that show. */
  async frame(): Promise<number[] | undefined> {
    this.tellWindowManager(this.marker, '_NET_REQUEST_FRAME_EXTENTS');
    await this.windowManagerDone();
    return this.list(this.marker, '_NET_FRAME_EXTENTS');
  }

  composite(): Promise<Composite | undefined> {
    return ask<Composite>((reply) => this.client.require('composite', reply));
  }

  render(): Promise<Render | undefined> {
    return ask<Render>((reply) => this.client.require('render', reply));
  }

  /** The server undoes whatever was made or redirected over this connection. */
  close(): void {
    this.client.terminate();
  }

  sizeOf(window: number): Promise<(Size & { depth: number }) | undefined> {
    return ask<Size & { depth: number }>((reply) => this.client.GetGeometry(window, reply));
  }

  async windowManagerKnows(name: AtomName): Promise<boolean> {
    return (await this.list(this.root, '_NET_SUPPORTED'))?.includes(this.atoms[name]) ?? false;
  }

  async windowManagerName(): Promise<string | undefined> {
    const [window = 0] = (await this.list(this.root, '_NET_SUPPORTING_WM_CHECK')) ?? [];
    return (await this.property(window, '_NET_WM_NAME'))?.toString();
  }

  /** The server's clock, which it tells only with an event. */
  time(): Promise<number> {
    return new Promise((resolve) => {
      const stop = this.listen(({ name, wid, time = 0 }) => {
        if (name !== 'PropertyNotify' || wid !== this.marker) return;
        stop();
        resolve(time);
      });
      this.client.ChangeProperty(0, this.marker, this.atoms.WM_NAME, this.atoms.STRING, 8, Buffer.alloc(0));
    });
  }

  tellWindowManager(window: number, message: AtomName, ...data: number[]): void {
    this.client.SendClientMessage(this.root, window, this.atoms[message], 32, data);
  }

  /**
   * Resolves once the window manager has dealt with all that we have asked so far. It answers nothing, but works in
   * order; so we ask it to move a window that is never shown, and wait for that.
   */
  windowManagerDone(): Promise<unknown> {
    this.lastWait = this.lastWait.then(
      () =>
        new Promise<void>((resolve) => {
          const finish = () => {
            stop();
            clearTimeout(deadline);
            resolve();
          };
          const stop = this.listen(({ name, wid }) => name === 'ConfigureNotify' && wid === this.marker && finish());
          const deadline = setTimeout(finish, 5000);
          this.markerPosition = 1 - this.markerPosition;
          this.client.MoveWindow(this.marker, this.markerPosition, 0);
        }),
    );
    return this.lastWait;
  }
}
