/*
 * Offers an icon and its menu to the desktop's panel over the session bus. Once connected, it
 * registers with the watcher, and again whenever that gets a new owner; the outcome goes to
 * `onShown`. The panel then calls methods, which are answered from the contents as they are at
 * that moment. The signals for changes carry no new contents, they only make the panel ask again.
 */
import type { EventEmitter } from 'node:events';
import { Message, sessionBus, Variant } from '@jellybrick/dbus-next';
import type { MenuItem } from '../api/menu';
import type { IconPixels } from '../x11/window-icon';
import { type Answer, menuMethods, menuProperties } from './tray-menu';

export interface TrayContents {
  name: string;
  icons: IconPixels[];
  tooltip: string;
  menu: readonly MenuItem[];
  click(): void;
}

const daemon = {
  destination: 'org.freedesktop.DBus',
  path: '/org/freedesktop/DBus',
  interface: 'org.freedesktop.DBus',
};
const watcherName = 'org.kde.StatusNotifierWatcher';
const watcher = { destination: watcherName, path: '/StatusNotifierWatcher', interface: watcherName };
const item = { path: '/StatusNotifierItem', interface: 'org.kde.StatusNotifierItem' };
const menu = { path: '/Menu', interface: 'com.canonical.dbusmenu' };

/** An icon in the desktop's panel. Nothing waits for it: without a session bus, or once that has died, no call ends. */
export class StatusNotifier {
  private readonly bus = sessionBus();
  /**
   * Goes out with the signal and with each layout, so that a panel can tell whether its layout is
   * current: the first change makes it 2.
   */
  private revision = 1;
  private isClosed = false;

  constructor(
    private readonly contents: TrayContents,
    private readonly onShown: (isShown: boolean) => void,
  ) {
    const { bus } = this;
    // An 'error' event that nobody listens to would be thrown, and could end the application.
    (bus as EventEmitter).on('error', () => this.report(false));
    // The package's own way to declare an interface exports no properties.
    bus.addMethodHandler((call) => this.answer(call));
    bus.on('message', ({ sender, member, body: [name, , owner] }) => {
      // The body holds the name, its former owner and its new one. An empty new owner means that
      // the watcher has left the bus.
      if (sender !== daemon.destination || member !== 'NameOwnerChanged' || name !== watcherName) return;
      if (owner) this.register();
      else this.report(false);
    });
    bus.on('connect', () => {
      // Panels start late, and start again.
      const rule = `type='signal',member='NameOwnerChanged',arg0='${watcherName}'`;
      // Asked for before registering, so that a watcher that starts in between isn't missed.
      bus.call(new Message({ ...daemon, member: 'AddMatch', signature: 's', body: [rule] })).catch(() => {});
      this.register();
    });
  }

  tooltipChanged(): void {
    this.signal(Message.newSignal(item.path, item.interface, 'NewToolTip'));
  }

  menuChanged(): void {
    // The parent 0 is the root, so the whole menu counts as changed.
    this.signal(Message.newSignal(menu.path, menu.interface, 'LayoutUpdated', 'ui', [++this.revision, 0]));
  }

  /** The icon goes with the connection. */
  close(): void {
    // Has to come before `isClosed` is set, which silences `report`. A late answer to a
    // registration then can't claim that the icon is shown.
    this.report(false);
    this.isClosed = true;
    // The bus has no name until it is connected. Closing earlier waits for the connection and then
    // ends it.
    if (this.bus.name) this.bus.disconnect();
    else this.bus.once('connect', () => this.bus.disconnect());
  }

  private register(): void {
    const { bus } = this;
    if (this.isClosed) return;
    bus.call(new Message({ ...watcher, member: 'RegisterStatusNotifierItem', signature: 's', body: [bus.name] })).then(
      () => this.report(true),
      () => this.report(false),
    );
  }

  private report(isShown: boolean): void {
    if (!this.isClosed) this.onShown(isShown);
  }

  private signal(message: Message): void {
    // A signal before the connection is dropped without loss: the panel reads the current contents
    // after registering.
    if (this.bus.name && !this.isClosed) this.bus.send(message);
  }

  private answer(call: Message): boolean {
    const methods = this.methodsAt(call.path);
    // Without `hasOwn`, a call of "toString" would find the method that every object inherits.
    const method = Object.hasOwn(methods, call.member) ? methods[call.member] : undefined;
    const [signature, ...values] = method?.(...(call.body as never[])) ?? [];
    // An empty signature is a valid reply without values, so only undefined counts as unanswered.
    if (signature !== undefined) this.bus.send(Message.newMethodReturn(call, signature, values));
    return signature !== undefined;
  }

  private methodsAt(path: string): Record<string, (...args: never[]) => Answer | undefined> {
    const properties: Record<string, Variant> = path === menu.path ? menuProperties : this.itemProperties();
    const common = {
      GetAll: (): Answer => ['a{sv}', properties],
      Get: (_interface: string, name: string): Answer | undefined =>
        Object.hasOwn(properties, name) ? ['v', properties[name]] : undefined,
    };
    if (path === menu.path) return { ...common, ...menuMethods(this.contents.menu, this.revision) };
    if (path !== item.path) return {};
    return {
      ...common,
      Activate: () => {
        // Runs after the reply has been sent, since a click may lead to closing the connection.
        setImmediate(this.contents.click);
        return [''];
      },
    };
  }

  /**
   * `Uint32Array.from` copies the pixels before `swap32` turns them in place, so the stored icons
   * can be asked for again. On a little-endian machine, 0xFF102030 lies in memory as 30 20 10 FF
   * and leaves as FF 10 20 30.
   */
  private itemProperties(): Record<string, Variant> {
    const { name, icons, tooltip } = this.contents;
    // A, R, G, B: the words in network byte order.
    const pixmaps = icons.map(({ size, argb }) => [size, size, Buffer.from(Uint32Array.from(argb).buffer).swap32()]);
    return {
      Category: new Variant('s', 'Communications'),
      Id: new Variant('s', name),
      Title: new Variant('s', name),
      Status: new Variant('s', 'Active'),
      ItemIsMenu: new Variant('b', false),
      Menu: new Variant('o', menu.path),
      IconPixmap: new Variant('a(iiay)', pixmaps),
      ToolTip: new Variant('(sa(iiay)ss)', ['', [], tooltip, '']),
    };
  }
}
