/*
 * Stands for a web page shown in a frame of a window's page, between the frame's browser target,
 * listeners in this process and the element that embeds it. What the browser and the page's
 * scripts report arrives through the navigation and the link, and goes out as events raised here,
 * as notices to the element, or both. Notices wait on one shared promise, `turn`, so they keep
 * their order while a process id is looked up. Navigation is followed on the embedding page's
 * target first, and on the frame's own once `attach` has brought it. `dispose` ends all of this
 * for good.
 */
import type { Guest, GuestAttributes, GuestEvents, GuestSettings } from '../api/guest';
import type { EditCommand } from '../api/page';
import type { Target } from '../browser/connection';
import { unlessClosed } from '../browser/control-extension';
import { runScript } from '../browser/run-script';
import type { GuestNews, GuestNotice } from '../common/guest-wire';
import { encode, failure, type Outcome, tryDecode } from '../common/values';
import type { Command, FrameSignal, PageSignal, Query } from '../common/wire';
import { Emitter } from '../emitter';
import { errorCode } from '../page/load-errors';
import { PageLink } from '../page/page-link';
import { guests, nextPageId } from '../page/pages';
import { PausedRequest, pauseRequests } from '../page/paused-request';
import type { ShellPage } from '../page/shell-page';
import { UserAction } from '../page/user-action';
import { runningSession } from '../session/session';
import { GuestNavigation } from './guest-navigation';
import { findFrameProcess } from './guest-process';

/** Where a guest stands. */
export interface Embedding {
  page: ShellPage;
  target: Target;
  frameId: string;
  /** Resolves once the element has heard it; with false for an event that it canceled. */
  notify(notice: GuestNotice): Promise<unknown>;
}

export class GuestPage extends Emitter<GuestEvents> implements Guest {
  readonly id = nextPageId();
  /**
   * Stays 0 until a completed navigation has been matched to a process, and becomes 0 again when a
   * later lookup fails.
   */
  pid = 0;

  private readonly session = runningSession();
  private readonly ended = new AbortController();
  private readonly link: PageLink;
  private readonly navigation: GuestNavigation;
  private readonly conceal: () => void;
  private readonly userAction = new UserAction();
  /**
   * Unset until `attach`, so whatever uses it must cope with a frame that has no target of its own
   * yet.
   */
  private target?: Target;
  private newWindowHandler?: (url: string) => void;
  private loadEnded: Promise<unknown> = Promise.resolve();
  /** News keeps its order, although that of a new document waits for its process's id. */
  private turn: Promise<unknown> = Promise.resolve();

  constructor(
    readonly embedding: Embedding,
    settings: GuestSettings,
    private readonly attributes: GuestAttributes,
  ) {
    super();
    this.link = new PageLink(
      this.session.browser.control.queryUrl,
      { bridgeScript: settings.bridgeScript, isGuest: true },
      {
        documentStarted: () => {},
        heard: (signal, reply) => this.hear(signal, reply),
        asked: (query) => this.answer(query),
      },
    );
    this.navigation = new GuestNavigation(embedding.frameId, this.session.origin, {
      mayLeave: (url) => this.mayLeave(url),
      started: (url, inPlace) => {
        this.raise('did-start-navigation', url, inPlace);
        void this.tell('navigation-started', { url, inPlace });
      },
      completed: (url, status, statusText) => {
        this.session.partitions.recordVisit(attributes.partition, url);
        // The lookup polls up to 40 times with 25 ms between, so it can hold the queue for a
        // second or more. Its failure becomes 0, because a rejected `turn` would block every later
        // notice.
        this.turn = this.turn.then(async () => {
          this.pid = await findFrameProcess(this.session.browser.control, url).catch(() => 0);
        });
        // This notice joins the queue behind the lookup, so `pid` already belongs to the new
        // document when listeners get `did-navigate`.
        void this.tell('navigation-completed', { url, status }).then(() =>
          this.raise('did-navigate', url, status, statusText),
        );
      },
      finished: () => void this.tell('load-finished', undefined),
      failed: (url, description) => {
        this.raise('did-fail-load', errorCode(description), description, url, true);
        void this.tell('load-failed', { url, description });
      },
    });
    this.navigation.follow(embedding.target, this.ended.signal);
    guests.set(this.id, this);
    // The returned function withdraws the entry again, and `dispose` calls it.
    this.conceal = this.session.tests.expose(`page.${this.id}`, {
      get: () => ({ url: this.url, pid: this.pid, settings, attributes }),
      raise: this.raise.bind(this),
    });
  }

  get url(): string {
    return this.navigation.url;
  }

  get destroyed(): boolean {
    return this.ended.signal.aborted;
  }

  /** The frame has moved into a process of its own, and waits there. Commands are answered only after it goes on. */
  attach(target: Target): void {
    this.target = target;
    // Shares its signal with the embedding target's subscription, so a single abort in `dispose`
    // ends both.
    this.navigation.follow(target, this.ended.signal);
    // Both listeners are in place before the commands below go out, so no crash or paused request
    // slips by unheard.
    target.on('Inspector.targetCrashed', () => this.crashed());
    target.on('Fetch.requestPaused', (details) => this.route(new PausedRequest(target, details)));
    Promise.all([
      target.send('Page.enable'),
      target.send('Network.enable', { maxTotalBufferSize: 0, maxResourceBufferSize: 0, maxPostDataSize: 0 }),
      pauseRequests(target, this.session.origin.origin, this.link.queryUrl),
      this.link.attach(target, this.embedding.frameId),
    ]).catch(
      ({ message }: Error) => target.detached || this.tell('load-failed', { url: this.url, description: message }),
    );
  }

  route(request: PausedRequest): void {
    // The link's own address carries questions from the page's script, which `answer` settles. Any
    // other request is for the navigation to decide.
    const decided = request.url === this.link.queryUrl ? this.link.answer(request) : this.navigation.decide(request);
    // A listener's fault must not leave the guest waiting.
    void decided.catch((error) => {
      // The request is failed first, then the error is thrown again, so it still surfaces as an
      // unhandled rejection instead of vanishing.
      request.fail('Aborted');
      throw error;
    });
  }

  load(url: string, { headers }: { headers?: Record<string, string> } = {}): Promise<void> {
    // `finally` waits for the queue as it stands when the load settles, so a caller who awaits a
    // load also waits for a process lookup that is under way.
    const loaded = this.navigation.go(this.embedding.target, url, headers).finally(() => this.turn);
    // Keeps only the fact that the load is over. `run` waits for this, and a failed load must not
    // make it reject.
    this.loadEnded = loaded.catch(() => {});
    return loaded;
  }

  stop(): void {
    this.navigation.stop();
    this.target?.send('Runtime.evaluate', { expression: 'stop()' }).catch(() => {});
  }

  async run(script: string): Promise<unknown> {
    await this.loadEnded;
    if (!this.target) throw new Error('The guest shows no web page');
    return runScript(this.target, script);
  }

  send(channel: string, ...args: unknown[]): void {
    this.link.send({ type: 'message', channel, args: encode(args) });
  }

  onNewWindow(handler: (url: string) => void): void {
    this.newWindowHandler = handler;
  }

  takeUserAction(): boolean {
    return this.userAction.take();
  }

  /** The window's tools, which show its frames too. */
  openTools(): void {
    this.embedding.page.openTools();
  }

  /** Keys go to the frame that has the focus. */
  edit(command: EditCommand): void {
    this.embedding.page.edit(command);
  }

  replaceMisspelling(word: string): void {
    this.embedding.page.replaceMisspelling(word);
  }

  closeGently(): void {
    this.link
      .tell({ type: 'may-close' })
      .then(async (mayClose) => {
        // Only an explicit false keeps the guest open; no answer value at all counts as consent.
        // The element hears of the closing before `dispose` makes the guest unusable.
        if (mayClose === false) return;
        await this.notify({ type: 'closed' });
        this.dispose();
      })
      .catch(unlessClosed);
  }

  /** The frame is gone. */
  dispose(): void {
    // Makes a second call harmless. The abort comes next, so `destroyed` is already true for
    // listeners of the final event.
    if (this.destroyed) return;
    this.ended.abort();
    guests.delete(this.id);
    this.conceal();
    this.link.close();
    this.navigation.abort();
    this.raise('destroyed');
  }

  private crashed(): void {
    this.link.forgetDocument();
    this.navigation.crashed();
    this.raise('render-process-gone', { reason: 'crashed' });
    void this.tell('crashed', undefined);
  }

  private async mayLeave(url: string): Promise<boolean> {
    // Read before anyone is asked, since the action may be taken while the element's answer is
    // awaited.
    const byUser = this.userAction.isThere;
    // The element is asked only if the listeners here let the navigation pass, and nothing but
    // true from it counts as permission.
    const mayLeave = this.raise('will-navigate', url) && (await this.tell('will-navigate', { url, byUser })) === true;
    // It may open elsewhere instead.
    if (!mayLeave) this.takeUserAction();
    return mayLeave;
  }

  private tell<Name extends keyof GuestNews>(name: Name, detail: GuestNews[Name]): Promise<unknown> {
    return this.notify({ type: 'event', name, detail });
  }

  private notify(notice: GuestNotice): Promise<unknown> {
    // Waits for `turn` without extending it, so a slow answer to one notice doesn't hold up the
    // next.
    return this.turn.then(() => this.embedding.notify(notice));
  }

  private async answer(query: Query): Promise<Outcome> {
    if (query.type !== 'may-navigate') return failure(new Error('A guest reaches only the page that embeds it'));
    // A question from a frame inside the guest gets false without the navigation being asked.
    return { value: query.fromTop && (await this.navigation.mayNavigate(query.url)) };
  }

  /** Whatever else a window's page may say is not heard, whatever script says it. */
  private hear(signal: FrameSignal | PageSignal, reply: (command: Command) => void): unknown {
    const { menus } = this.embedding.page;
    switch (signal.type) {
      case 'to-host': {
        // Messages that can't be decoded become undefined. They are dropped and reported once per
        // batch, while the rest still go on. The origin is spread in last, so a message can't
        // bring its own.
        const sent = signal.messages.map(tryDecode<{ channel: string; args: unknown[] }>);
        if (sent.includes(undefined)) this.raise('malformed-message', signal.type);
        const messages = sent.flatMap((message) => (message ? { ...message, origin: signal.origin } : []));
        return this.notify({ type: 'messages', messages }).then(() => reply({ type: 'taken' }));
      }
      case 'user-action':
        return this.userAction.happened();
      case 'new-window':
        // `allowPopups` is tested first, so a guest without it doesn't use up the user's action.
        return this.attributes.allowPopups && this.takeUserAction() && this.newWindowHandler?.(signal.url);
      case 'keystroke':
        return menus.pressed(signal.keystroke);
      case 'context-menu':
        menus.askedBy = this.link;
        return this.raise('context-menu', { ...signal.facts, misspelledWord: '', dictionarySuggestions: [] });
      case 'menu-choice':
        // A choice counts only while this guest was the last to ask for a menu.
        return menus.askedBy === this.link && menus.chosen(signal.index);
      default:
        return undefined;
    }
  }
}
