import { randomUUID } from 'node:crypto';
import type { PageOptions } from '../api/page';
import type { Target } from '../browser/connection';
import type { Outcome } from '../common/values';
import { bindingName, type Command, type FrameSignal, type PageSignal, type Query } from '../common/wire';
import { injectedScripts, worldName } from './injected-scripts';
import { deliver, Outbox } from './outbox';
import type { PausedRequest } from './paused-request';

export interface LinkOptions extends PageOptions {
  transparent?: boolean;
  isGuest?: boolean;
}

export interface LinkListener {
  documentStarted(): void;
  /** @param reply Reaches the document that has spoken, or nobody. */
  heard(signal: FrameSignal | PageSignal, reply: (command: Command) => void): void;
  asked(query: Query): Promise<Outcome>;
}

/** The main process's end of the shell's scripts in a page, across all the documents that it shows. */
export class PageLink {
  private readonly outbox = new Outbox();
  private readonly secret = randomUUID();
  private top?: { target: Target; id: number; uniqueId: string; isListening?: boolean };

  constructor(
    readonly queryUrl: string,
    private readonly options: LinkOptions,
    private readonly listener: LinkListener,
  ) {}

  async attach(target: Target, frameId: string): Promise<void> {
    target.on('Runtime.executionContextCreated', ({ context: { id, uniqueId, name, auxData } }) => {
      if (name !== worldName || auxData?.frameId !== frameId) return;
      this.forgetDocument();
      this.top = { target, id, uniqueId };
      this.listener.documentStarted();
    });
    target.on('Runtime.executionContextDestroyed', ({ executionContextUniqueId }) => {
      if (executionContextUniqueId === this.top?.uniqueId) this.forgetDocument();
    });
    target.on('Runtime.executionContextsCleared', () => this.forgetDocument());
    target.on('Runtime.bindingCalled', ({ name, executionContextId, payload }) => {
      if (name !== bindingName) return;
      for (const signal of JSON.parse(payload)) {
        try {
          this.hear(signal, executionContextId);
        } catch (failure) {
          // A listener's fault must not cost the signals that came with this one.
          queueMicrotask(() => {
            throw failure;
          });
        }
      }
    });

    const {
      bridgeScript,
      isolated = true,
      transparent: reportsPaint = false,
      guests: embedsGuests = false,
      isGuest = false,
    } = this.options;
    const settings = {
      queryUrl: this.queryUrl,
      querySecret: this.secret,
      isolated,
      reportsPaint,
      embedsGuests,
      isGuest,
    };
    const scripts = injectedScripts(settings, bridgeScript);
    await Promise.all([
      target.send('Runtime.enable'),
      // The browser now sends us each console line too, and would spend most of that time on collecting its stack.
      target.send('Runtime.setMaxCallStackSizeToCapture', { size: 0 }),
      target.send('Runtime.addBinding', { name: bindingName, executionContextName: worldName }),
      ...scripts.map((script) => target.send('Page.addScriptToEvaluateOnNewDocument', script)),
    ]);
  }

  /** For this document, or the next one if this one is going. */
  send(command: Command): void {
    this.outbox.add(command);
  }

  /**
   * For this document alone, ahead of whatever is sent to the browser next.
   * @param userGesture The handler may do what the browser grants only to a user. It has to use that up.
   * @returns What the command's handler gave, or nothing if the document is gone.
   */
  async tell(command: Command, { userGesture = false } = {}): Promise<unknown> {
    const { top } = this;
    return top && deliver(top.target, top.uniqueId, JSON.stringify([command]), userGesture).catch(() => {});
  }

  /** Answers a request to `queryUrl`, if it comes from our script. */
  async answer(request: PausedRequest): Promise<void> {
    const { postData } = request.details.request;
    if (!postData?.startsWith(this.secret)) return request.fail('AccessDenied');
    const outcome = await this.listener.asked(JSON.parse(postData.slice(this.secret.length)));
    request.fulfill(200, { 'Access-Control-Allow-Origin': '*' }, Buffer.from(JSON.stringify(outcome)));
  }

  /** The document is about to be replaced: what is sent from now on waits for the next. */
  hold(): void {
    this.outbox.pause();
  }

  release(): void {
    if (this.top?.isListening) this.outbox.resume(this.top.target, this.top.uniqueId);
  }

  close(): void {
    this.top = undefined;
    this.outbox.close();
  }

  forgetDocument(): void {
    this.top = undefined;
    this.outbox.pause();
  }

  private hear(signal: FrameSignal | PageSignal, executionContextId: number): void {
    const { top } = this;
    if (executionContextId !== top?.id) {
      if (['new-window', 'keystroke', 'user-action'].includes(signal.type)) this.listener.heard(signal, () => {});
    } else if (signal.type === 'listening') {
      top.isListening = true;
      this.release();
    } else {
      this.listener.heard(signal, (command) => this.outbox.add(command, top.uniqueId));
    }
  }
}
