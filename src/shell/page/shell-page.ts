/*
 * Ties one browser target to the main process's view of a window's page. The page exists before
 * its target: `attach` supplies that, and whatever needs it waits for the `attached` promise.
 * Paused requests then go through `route` to the link, a guest or the navigation, and signals from
 * the page's scripts go through `hear` to the host, the menus or the message handlers. Each new
 * document first ends what belonged to the one before, and `dispose` ends the page for good.
 */
import { setTimeout as delay } from 'node:timers/promises';
import type { Rectangle } from '../api/geometry';
import type { MenuItem } from '../api/menu';
import type { MessageEvent } from '../api/messages';
import type { EditCommand, PageEvents, WindowPage } from '../api/page';
import type { Browser } from '../browser/browser';
import { type Target, TargetClosedError } from '../browser/connection';
import { unlessClosed } from '../browser/control-extension';
import { runScript } from '../browser/run-script';
import type { SharedSource } from '../capture/sharing';
import type { GuestOrder } from '../common/guest-wire';
import { type Encoded, encode, failure, type Outcome, tryDecode } from '../common/values';
import type { Command, FrameSignal, PageSignal, Query } from '../common/wire';
import { Emitter } from '../emitter';
import { EmbeddedGuests } from '../guest/embedded-guests';
import { isSystemRole } from '../menu/menus';
import { refuseDownloads } from '../session/downloads';
import { runningSession } from '../session/session';
import type { MouseAction } from '../windows/window-state';
import { Closing } from './closing';
import { FullScreen } from './full-screen';
import { keepAwake } from './keep-awake';
import { aborted } from './load-errors';
import { incoming } from './messages';
import { Navigation } from './navigation';
import type { PageHost } from './page-host';
import { type LinkOptions, PageLink } from './page-link';
import { PageMenus } from './page-menus';
import { nextPageId, pages } from './pages';
import { PausedRequest, pauseRequests } from './paused-request';
import { UserAction } from './user-action';

const screenReturnMs = 200;

export class ShellPage extends Emitter<PageEvents> implements WindowPage {
  readonly id = nextPageId();
  pid = 0;
  destroyed = false;
  hasBeenUsed = false;
  targetId?: string;
  readonly menus: PageMenus;

  private readonly session = runningSession();
  private readonly conceal: () => void;
  private readonly link: PageLink;
  private readonly navigation: Navigation;
  private readonly userAction = new UserAction();
  private readonly opening = new UserAction();
  private readonly shared = new Set<SharedSource>();
  /**
   * Goes up when a document starts, crashes or goes with its page. Whoever remembers the number
   * can tell after an `await` whether its document is still the current one.
   */
  private documentNumber = 0;
  private guests?: EmbeddedGuests;
  private closing?: Closing;
  private fullScreen?: FullScreen;
  private newWindowHandler?: (url: string) => void;

  /** Rejects when the page is destroyed first. */
  readonly attached: Promise<Target>;
  /**
   * Set while the constructor runs, as a promise calls its executor at once. Given a promise that
   * rejects, it makes `attached` reject.
   */
  private settleAttached!: (target: Target | Promise<never>) => void;
  /** Settles when the latest load has appeared or ended, well or not. */
  private settled: Promise<unknown>;
  private hasAppeared = false;
  /**
   * Each `load` replaces it, so an appearance settles the latest load only.
   */
  private documentAppeared?: () => void;
  private hasStartedLoading = false;
  private hasCrashed = false;
  /**
   * Ends the wait of a `run` that came before any load. `dispose` calls it too, or such a script
   * would wait forever.
   */
  private firstLoadStarted!: () => void;
  /**
   * Replaced with every document, and never rejects: if the process can't be found, `pid` keeps
   * its earlier value.
   */
  private pidKnown: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly browser: Browser,
    private readonly host: PageHost,
    private readonly options: LinkOptions = {},
  ) {
    super();
    this.link = new PageLink(browser.control.queryUrl, options, {
      documentStarted: () => this.documentStarted(),
      heard: (signal, reply) => this.hear(signal, reply),
      asked: (query) => this.answer(query),
    });
    // A document that loads without having shown anything counts as appeared now, so `did-appear`
    // is raised before `did-finish-load`.
    this.navigation = new Navigation(this.session.origin, this, this.link, () => {
      this.appeared();
      host.loaded();
      this.raise('did-finish-load');
    });
    this.menus = new PageMenus(this.link, this.session.app.platform, (role) => this.play(role));
    this.attached = new Promise((resolve) => (this.settleAttached = resolve));
    // Without this, a page destroyed while nobody waits for it would cause an unhandled rejection.
    // Those who do wait still get the error.
    this.attached.catch(() => {});
    this.settled = new Promise<void>((resolve) => (this.firstLoadStarted = resolve));
    pages.set(this.id, this);
    this.conceal = this.session.tests.expose(`page.${this.id}`, {
      get: () => ({ url: this.url, pid: this.pid, menu: this.menus.own }),
      raise: this.raise.bind(this),
    });
  }

  get url(): string {
    return this.navigation.url;
  }

  /** Takes over the blank page of a new native window. */
  async attach(target: Target, targetId: string): Promise<void> {
    // Also the id of the page's top frame, as which the link and the navigation get it below.
    // `dispose` takes it as the sign that a target has come.
    this.targetId = targetId;
    this.closing = new Closing(target, this.link, this.navigation, this.host);
    this.fullScreen = new FullScreen(target, this.link, {
      filled: (isOn) => this.host.filled(isOn),
      takenByBrowser: () => void this.takeScreenBack().catch(unlessClosed),
    });
    if (this.options.guests) this.guests = new EmbeddedGuests(this.browser, this, this.link, target);
    // Listens before `pauseRequests` is sent, so that no request is held without anybody to decide
    // about it.
    target.on('Fetch.requestPaused', (details) => {
      const request = new PausedRequest(target, details);
      // A listener's fault must not leave the page waiting.
      void this.route(request).catch((error) => {
        // The error is thrown on after this, and surfaces as an unhandled rejection instead of
        // vanishing.
        request.fail('Aborted');
        throw error;
      });
    });

    const setUp = Promise.all([
      target.send('Page.enable'),
      this.link.attach(target, targetId),
      this.navigation.attach(target, targetId),
      this.guests?.start(),
      this.options.downloads === false && refuseDownloads(this.browser.connection.browser, target),
      pauseRequests(target, this.session.origin.origin, this.link.queryUrl),
    ]).then(() => target);
    // A failure, such as a missing bridge script, reaches whoever loads a page.
    this.settleAttached(setUp as Promise<never>);
    // The same failure has gone to `attached`, so it doesn't reject here as well.
    await setUp.catch(() => {});
  }

  load(url: string, { headers }: { headers?: Record<string, string> } = {}): Promise<void> {
    const loaded = this.attached.then(async (target) => {
      await this.navigation.go(target, url, headers);
      await this.pidKnown;
    });
    const ended = loaded.catch(() => {});
    // Only a later document settles this load. If the number is 3 now, a late appearance of the
    // old document changes nothing, and that of number 4 counts.
    const { documentNumber } = this;
    const appeared = new Promise<void>((resolve) => {
      this.documentAppeared = () => this.documentNumber > documentNumber && resolve();
    });
    this.settled = Promise.race([appeared, ended]);
    // Only the first load counts as the opening that `takeUserAction` can accept in place of a
    // user's action.
    if (!this.hasStartedLoading) this.opening.happened(ended);
    this.hasStartedLoading = true;
    this.firstLoadStarted();
    return loaded.catch((error) => {
      throw error instanceof TargetClosedError ? new Error(aborted) : error;
    });
  }

  async run(script: string): Promise<unknown> {
    // A load may begin during the wait and replace `settled`. The loop goes on until the promise
    // it has awaited is still the current one, so the script runs in the latest document.
    for (let awaited: unknown; awaited !== this.settled; await awaited) awaited = this.settled;
    return runScript(await this.attached, script);
  }

  send(channel: string, ...args: unknown[]): void {
    this.link.send({ type: 'message', channel, args: encode(args) });
  }

  sendToOrigin(origin: string, channel: string, ...args: unknown[]): void {
    this.link.send({ type: 'message', channel, args: encode(args), origin });
  }

  async capture(part?: Rectangle): Promise<string> {
    // The browser would never answer.
    if (this.host.window.minimized) throw new Error("A minimized window can't be captured");
    const target = await this.attached;
    // The browser counts a clip from the top of the document, the caller from the top of what is
    // visible. In a page scrolled down by 300 pixels, a part at y 20 becomes a clip at y 320.
    const { pageX, pageY } = (await target.send('Page.getLayoutMetrics')).cssLayoutViewport;
    const clip = part && { ...part, x: part.x + pageX, y: part.y + pageY, scale: 1 };
    return `data:image/png;base64,${(await target.send('Page.captureScreenshot', { clip })).data}`;
  }

  async startSharing(sourceId: string): Promise<string> {
    const { documentNumber } = this;
    // Lets `sharing.start` find out, while it works, that the document which asked has gone.
    const isWanted = () => documentNumber === this.documentNumber;
    const source = await this.session.sharing.start(sourceId, await this.browserWindowId(), isWanted);
    this.shared.add(source);
    return source.streamId;
  }

  stopSharing(streamId: string): void {
    // `delete` gives true only to the first who removes the source, so it is ended once, even if
    // `end` should lead back here.
    for (const source of this.shared) if (source.streamId === streamId && this.shared.delete(source)) source.end();
  }

  dispatchMouse({ type, x, y, pressed, clickCount }: MouseAction): void {
    const isMove = type === 'mouseMoved';
    // A plain move has no button. A drag has "left" with `buttons` 1, and a release has "left"
    // with `buttons` 0, as the button is no longer down.
    const button = pressed || !isMove ? 'left' : 'none';
    const event = { type, x, y, button, buttons: Number(pressed), clickCount } as const;
    // It fails only for a page that has crashed or gone.
    this.attached.then((target) => target.send('Input.dispatchMouseEvent', event)).catch(() => {});
  }

  onNewWindow(handler: (url: string) => void): void {
    this.newWindowHandler = handler;
  }

  takeUserAction({ orOpening = false } = {}): boolean {
    // The order matters: a page at a `file:` address uses up no action, and the opening is taken
    // only if there was no user's action to take.
    return this.url.startsWith('file:') || this.userAction.take() || (orOpening && this.opening.take());
  }

  /** @param isUsers The browser has seen the user's action, in a frame that the shell's script doesn't reach. */
  newWindowRefused(shownUrl: string, isUsers = false): void {
    // Without a handler nothing opens, yet the user's action is used up all the same.
    if (isUsers || this.takeUserAction()) this.newWindowHandler?.(this.session.origin.fromShown(shownUrl));
  }

  openTools(): void {
    // `unlessClosed` stands beside the last step, not after it, so it doesn't see an error that
    // `raise` throws.
    this.attached
      .then(() => this.browser.connection.browser.send('Target.openDevTools', { targetId: this.targetId ?? '' }))
      .then(() => this.raise('devtools-opened'), unlessClosed);
  }

  edit(command: EditCommand): void {
    // The event names no key. It only carries the editing command to whatever has the focus.
    this.attached
      .then((target) => target.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', commands: [command] }))
      .catch(unlessClosed);
  }

  replaceMisspelling(word: string): void {
    this.session.spellchecker.replacement = word;
  }

  setMenu(items: readonly MenuItem[] | undefined): void {
    // Undefined becomes an empty menu, which isn't the same as none: outside macOS,
    // `PageMenus.pressed` then finds no accelerator, where an unset `own` would fall back to the
    // application's menu.
    this.menus.own = items ?? [];
  }

  popupMenu(items: readonly MenuItem[]): void {
    this.menus.popUp(items);
  }

  /** Its window has left the screen. */
  concealed(): void {
    const { window } = this.host;
    // The window's state is read anew on each round, so the waking ends once the window shows
    // again.
    this.attached.then((target) => keepAwake(target, () => !window.visible || window.minimized)).catch(unlessClosed);
  }

  /** Holds until the document is replaced. */
  showResizeGrips(shown: boolean): void {
    this.link.send({ type: 'resize-grips', shown });
  }

  /** The window fills the screen, or no longer does, and the page hears of it. */
  followFullScreen(isOn: boolean): void {
    this.fullScreen?.follow(isOn);
  }

  /** Lets the page hear `beforeunload`, which can't hold it back, and closes its window. */
  close(): void {
    const force = () =>
      this.browser.connection.browser.send('Target.closeTarget', { targetId: this.targetId ?? '' }).catch(() => {});
    // Waits while no target has come. If the set-up failed, the target is closed without asking
    // the page.
    this.attached.then(() => this.closing?.close(force), force);
  }

  /** Whether it hangs. Takes some seconds if it does. */
  async isSilent(): Promise<boolean> {
    return (await this.closing?.isSilent()) ?? false;
  }

  crashed(reason: string): void {
    this.hasCrashed = true;
    // Commands sent from now on wait in the outbox for the document that comes after the crash.
    this.link.forgetDocument();
    this.documentEnded();
    this.navigation.abort();
    this.raise('render-process-gone', { reason });
  }

  /** The window is gone. */
  dispose(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    pages.delete(this.id);
    this.conceal();
    this.link.close();
    this.documentEnded();
    this.navigation.abort();
    // Once `attach` has run, `attached` follows its set-up, and there is nothing left to reject.
    if (!this.targetId) this.settleAttached(Promise.reject(new TargetClosedError('The page is destroyed')));
    this.firstLoadStarted();
    this.raise('destroyed');
  }

  private documentEnded(): void {
    this.documentNumber++;
    this.fullScreen?.changed(false);
    this.guests?.disposeAll();
    // `stopSharing` removes the entry during the loop, which a `Set` allows.
    for (const { streamId } of this.shared) this.stopSharing(streamId);
  }

  private async browserWindowId(): Promise<number> {
    const { browser } = this.browser.connection;
    return (await browser.send('Browser.getWindowForTarget', { targetId: this.targetId })).windowId;
  }

  private appeared(): void {
    // Both the script's `content-shown` and the end of loading lead here. The first of them
    // counts, until the next document starts.
    if (this.hasAppeared) return;
    this.hasAppeared = true;
    this.documentAppeared?.();
    this.host.appeared();
    this.raise('did-appear');
  }

  /**
   * Puts the browser's window back to normal and has the host fill the screen instead. The host
   * comes last, so that it starts from a window that has already returned.
   */
  private async takeScreenBack(): Promise<void> {
    const { browser } = this.browser.connection;
    const bounds = { windowState: 'normal' } as const;
    await browser.send('Browser.setWindowBounds', { windowId: await this.browserWindowId(), bounds });
    // The window manager takes a moment.
    await delay(screenReturnMs);
    this.host.filled(true);
  }

  private documentStarted(): void {
    // Must come before the new document can appear: it raises the number by which a waiting `load`
    // knows that the document is a new one.
    this.documentEnded();
    this.hasAppeared = false;
    this.hasBeenUsed = false;
    this.closing?.arm();
    if (this.hasCrashed) this.takeKeysBack();
    this.hasCrashed = false;
    this.pidKnown = this.prepareTab().catch(() => {});
  }

  /** A crash leaves the focus on nothing in the window, until the next click. */
  private takeKeysBack(): void {
    const { window } = this.host;
    const take = () => void this.attached.then((target) => target.send('Page.bringToFront')).catch(unlessClosed);
    if (window.focused) take();
    else window.once('focus', take);
  }

  /** The browser forgets a tab's zoom settings, and may change its process, with every document. */
  private async prepareTab(): Promise<void> {
    const windowId = await this.browserWindowId();
    // Takes the first tab, so it relies on a window having just one. A failure to set the zoom is
    // ignored, as the process id is still wanted.
    this.pid = await this.browser.control.evaluate<number>(`(async () => {
      const [tab] = await chrome.tabs.query({ windowId: ${windowId} });
      chrome.tabs.setZoomSettings(tab.id, { mode: 'disabled' }).catch(() => {});
      const id = await chrome.processes.getProcessIdForTab(tab.id);
      return (await chrome.processes.getProcessInfo(id, false))[id].osProcessId;
    })()`);
  }

  private async route(request: PausedRequest): Promise<void> {
    const guest = this.guests?.inFrame(request.details.frameId);
    // Tested before the guest, so a query reaches this page's link whichever frame sends it.
    if (request.url === this.link.queryUrl) await this.link.answer(request);
    else if (guest) guest.route(request);
    else this.navigation.decide(request);
  }

  private messageEvent(): MessageEvent {
    return { page: this, window: this.host.window };
  }

  private async answer(query: Query): Promise<Outcome> {
    if (query.type === 'may-navigate') return { value: this.navigation.mayNavigate(query.url, query.fromTop) };
    if (query.type === 'full-screen') {
      this.fullScreen?.expect();
      return { value: true };
    }
    // The answerer may look at the page's `pid`, which has to be that of the current document. The
    // queries above don't need it and aren't held up.
    await this.pidKnown;
    return incoming.ask(query.channel, this.messageEvent());
  }

  private hear(signal: FrameSignal | PageSignal, reply: (command: Command) => void): unknown {
    switch (signal.type) {
      case 'send': {
        const args = this.read<unknown[]>(signal.channel, signal.args);
        // An empty list is truthy, so a message without arguments is delivered. Only one that
        // can't be read is dropped.
        return args && incoming.send(signal.channel, this.messageEvent(), args);
      }
      case 'invoke':
        // The handler may outlast the document. `reply` is bound to the one that asked, and the
        // outbox drops the answer if another has taken its place.
        return this.invoke(signal.channel, signal.args).then((outcome) =>
          reply({ type: 'reply', request: signal.request, outcome }),
        );
      case 'user-action':
        this.hasBeenUsed = true;
        return this.userAction.happened();
      case 'new-window':
        return this.newWindowRefused(signal.url);
      case 'keystroke':
        return this.menus.pressed(signal.keystroke);
      case 'context-menu': {
        const { misspelledWord, dictionarySuggestions } = this.session.spellchecker;
        // Set before the event, since a listener may call `popupMenu` at once, and the menu is
        // drawn by whoever asked last.
        this.menus.askedBy = this.link;
        return this.raise('context-menu', { ...signal.facts, misspelledWord, dictionarySuggestions });
      }
      case 'menu-choice':
        return this.menus.chosen(signal.index);
      case 'guest-order': {
        const order = this.read<GuestOrder>(signal.type, signal.order);
        return order && this.guests?.obey(signal.element, order);
      }
      case 'to-host':
        return undefined;
      case 'title':
        return this.host.titleChanged(signal.title);
      case 'content-shown':
        return this.appeared();
      case 'state-hint':
        return this.host.stateHinted();
      case 'full-screen':
        return this.fullScreen?.changed(signal.isOn);
      case 'drag-start':
        return this.host.dragStarted({ x: signal.x, y: signal.y }, signal.edge);
      case 'drag':
        return this.host.draggedBy({ x: signal.x, y: signal.y });
      case 'drag-hover':
        return this.host.dragRegionHovered(signal.isOver);
      case 'drag-double-click':
        return this.host.dragRegionDoubleClicked();
      case 'painted':
        return this.host.painted(signal.rectangles);
      case 'canvas-painted':
        return this.host.canvasPainted(signal.changes);
    }
  }

  private read<Value extends object>(channel: string, encoded: Encoded): Value | undefined {
    // Only objects are expected here, so a falsy value can only mean that the decoding failed.
    const value = tryDecode<Value>(encoded);
    if (!value) this.raise('malformed-message', channel);
    return value;
  }

  private async invoke(channel: string, encoded: Encoded): Promise<Outcome> {
    const args = this.read<unknown[]>(channel, encoded);
    // The script still gets an outcome, and its request doesn't stay open.
    if (!args) return failure(new TypeError(`The request on "${channel}" can't be read`));
    return incoming.invoke(channel, this.messageEvent(), args);
  }

  private play(role: NonNullable<MenuItem['role']>): void {
    // "close" goes through the window, not through this page's own `close`. System roles are
    // ignored here, and the rest are editing commands.
    if (role === 'close') this.host.window.close();
    else if (role === 'quit') this.session.app.quit();
    else if (!isSystemRole(role)) this.edit(role);
  }
}
