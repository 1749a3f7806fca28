/** The part of the package that we use; it brings no types. */
declare module 'x11' {
  // A callback in Node's style. The value's type does not admit that it may be missing, so look at
  // the error first.
  export type Reply<Value> = (error: Error | null | undefined, value: Value) => unknown;

  // One shape serves all kinds of events, so only `name` is certain and the rest depends on it.
  // XWindow finds its own events by `wid ?? window`, then chooses by name.
  export interface XEvent {
    name: string;
    wid?: number;
    /** In place of `wid`, in the shape extension's events. */
    window?: number;
    atom?: number;
    time?: number;
    message_type?: number;
    data?: number[];
    overrideRedirect?: boolean;
    /**
     * Zero once the window has lost its shape, which is when XWindow sets its own again.
     */
    shaped?: number;
    keycode?: number;
    buttons?: number;
    x?: number;
    y?: number;
  }

  // Literal types such as `x: 0` hold callers to the values in use, here and below. Another value
  // needs a wider type first.
  export interface Shape {
    Rectangles(operation: number, kind: number, window: number, x: 0, y: 0, rectangles: number[][]): void;
    Combine(operation: number, kind: 0, sourceKind: 0, window: number, x: 0, y: 0, source: number): void;
    /**
     * With no mask as the source, the window gets its full, uncut region back.
     */
    Mask(operation: 0, kind: number, window: number, x: 0, y: 0, none: 0): void;
    /**
     * ShapeNotify comes only to those who ask for it here. Without it XWindow would not learn that
     * its shape was dropped.
     */
    SelectInput(window: number, enable: boolean): void;
  }

  export interface Composite {
    RedirectWindow(window: number, manual: 0 | 1): void;
  }

  export interface Recorder {
    CreateContext(
      context: number,
      elementHeader: 0,
      clients: number[],
      ranges: { deliveredEvents: { first: number; last: number } }[],
    ): void;
    /**
     * The context must have been created under the same id. `onData` may be called many times, as
     * recorded events come in.
     */
    EnableContext(context: number, onData: (reply: { data: Buffer }) => void, onEnd: Reply<unknown>): void;
  }

  export interface Render {
    /**
     * Both formats may be undefined, while CreatePicture wants a number, so check before use.
     */
    rgb24?: number;
    rgba32?: number;
    CreatePicture(id: number, drawable: number, format: number, values?: { subwindowMode: 1 }): void;
    /**
     * The nine numbers lead from target to source coordinates, so drawing at half size takes a
     * factor of 2, not 0.5.
     */
    SetPictureTransform(picture: number, matrix: number[]): void;
    SetPictureFilter(picture: number, name: 'good'): void;
    Composite(
      operation: 1,
      source: number,
      mask: 0,
      target: number,
      sourceX: 0,
      sourceY: 0,
      maskX: 0,
      maskY: 0,
      targetX: 0,
      targetY: 0,
      width: number,
      height: number,
    ): void;
  }

  export interface Client {
    screenNum: number | string;
    on(name: 'event', listener: (event: XEvent) => void): this;
    /**
     * Requests without a reply report failure only here, later. Node throws an `error` event that
     * nobody listens to, and a window that has just gone is enough to cause one.
     */
    on(name: 'error', listener: () => void): this;
    off(name: 'event', listener: (event: XEvent) => void): this;
    setMaxListeners(count: number): this;
    require(name: 'shape', reply: Reply<Shape>): void;
    require(name: 'composite', reply: Reply<Composite>): void;
    require(name: 'record', reply: Reply<Recorder>): void;
    require(name: 'render', reply: Reply<Render>): void;
    terminate(): void;
    /**
     * Ids are chosen on our side, so a new window or pixmap can be used in the next request
     * without waiting for the server.
     */
    AllocID(): number;
    InternAtom(onlyIfExists: false, name: string, reply: Reply<number>): void;
    CreateWindow(
      id: number,
      parent: number,
      x: number,
      y: number,
      width: number,
      height: number,
      border?: 0,
      depth?: 0,
      windowClass?: number,
      visual?: 0,
      values?: { eventMask?: number; overrideRedirect?: 0 | 1 },
    ): void;
    DestroyWindow(window: number): void;
    QueryTree(window: number, reply: Reply<{ children: number[] }>): void;
    /**
     * 0 is unmapped, 1 is mapped under an unmapped ancestor, 2 is viewable.
     */
    GetWindowAttributes(window: number, reply: Reply<{ mapState: 0 | 1 | 2 }>): void;
    QueryPointer(window: number, reply: Reply<{ rootX: number; rootY: number }>): void;
    /**
     * Mode 1 includes child windows in what is copied. Without graphics exposures, CopyArea sends
     * no event after each copy.
     */
    CreateGC(id: number, drawable: number, values: { subwindowMode: 1; graphicsExposures: 0 }): void;
    CopyArea(
      from: number,
      to: number,
      context: number,
      x: number,
      y: number,
      toX: 0,
      toY: 0,
      width: number,
      height: number,
    ): void;
    GetImage(
      format: 2,
      window: number,
      x: number,
      y: number,
      width: number,
      height: number,
      planes: number,
      reply: Reply<{ data: Buffer }>,
    ): void;
    /**
     * The server looks at `overrideRedirect` when a window is mapped, so XWindow sets it between
     * withdrawing and mapping. A new `eventMask` replaces this client's former one for the window.
     */
    ChangeWindowAttributes(
      window: number,
      values: { eventMask?: number; overrideRedirect?: 0 | 1; backgroundPixmap?: 0 },
    ): void;
    MapWindow(window: number): void;
    UnmapWindow(window: number): void;
    RaiseWindow(window: number): void;
    ConfigureWindow(window: number, values: { sibling: number; stackMode: 0 | 1 }): void;
    LowerWindow(window: number): void;
    MoveWindow(window: number, x: number, y: number): void;
    /**
     * X refuses a width or height of zero and has 16 bits for each number, hence the limits in
     * XWindow's `inPixels`.
     */
    MoveResizeWindow(window: number, x: number, y: number, width: number, height: number): void;
    GetGeometry(window: number, reply: Reply<{ width: number; height: number; depth: number }>): void;
    CreatePixmap(id: number, drawable: number, depth: 24, width: number, height: number): void;
    TranslateCoordinates(from: number, to: number, x: 0, y: 0, reply: Reply<{ destX: number; destY: number }>): void;
    /**
     * Mode 0 replaces the old value. The format is the size of one item in bits: XWindow takes 8
     * for types ending in STRING and 32 for others, such as CARDINAL.
     */
    ChangeProperty(mode: 0, window: number, name: number, type: number, format: 8 | 32, data: Buffer): void;
    DeleteProperty(window: number, name: number): void;
    /**
     * Type 0 accepts any type. The length counts units of four bytes, so 2 reads up to 8 bytes. A
     * missing property is no error, but comes with type 0 and no data.
     */
    GetProperty(
      remove: 0,
      window: number,
      name: number,
      type: 0,
      offset: 0,
      length: number,
      reply: Reply<{ type: number; data: Buffer }>,
    ): void;
    SendEvent(destination: number, propagate: 0, eventMask: number, event: object): void;
    SendClientMessage(destination: number, window: number, type: number, format: 32, data: number[]): void;
    GetInputFocus(reply: Reply<{ focus: number }>): void;
    SetInputFocus(window: number, revertTo: number): void;
    GetKeyboardMapping(first: number, count: number, reply: Reply<number[][]>): void;
    /**
     * Mode 1 freezes neither pointer nor keyboard during the grab. The reply carries an error if
     * another client already holds the combination. Modifiers must match exactly, so Caps Lock
     * makes another combination.
     */
    GrabKey(
      window: number,
      ownerEvents: 0,
      modifiers: number,
      keycode: number,
      pointerMode: 1,
      keyboardMode: 1,
      reply: Reply<void>,
    ): void;
    UngrabPointer(time: 0): void;
    UngrabKey(window: number, keycode: number, modifiers: number): void;
  }

  export interface XDisplay {
    client: Client;
    screen: { root: number }[];
    /** The bits by which one client's ids differ. */
    resource_mask: number;
    /**
     * Keycodes run from here to `max_keycode` inclusive, so 8 to 255 makes a count of 248 for
     * GetKeyboardMapping.
     */
    min_keycode: number;
    max_keycode: number;
  }

  const x11: {
    /**
     * Without big requests, one request holds at most 65,535 units of four bytes, or 262,140 bytes
     * with its header. Larger data has to be split.
     */
    createClient(options: { shm: false; disableBigRequests: true }, reply: Reply<XDisplay>): Client;
    eventMask: Record<
      | 'StructureNotify'
      | 'SubstructureNotify'
      | 'SubstructureRedirect'
      | 'PropertyChange'
      | 'FocusChange'
      | 'ButtonPress'
      | 'ButtonRelease'
      | 'PointerMotion',
      number
    >;
  };
  export default x11;
}
