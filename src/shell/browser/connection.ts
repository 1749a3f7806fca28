import { EventEmitter } from 'node:events';
import type { Readable, Writable } from 'node:stream';
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping';

type Commands = ProtocolMapping.Commands;
type Events = { [Name in keyof ProtocolMapping.Events]: ProtocolMapping.Events[Name] };

interface Incoming {
  id?: number;
  sessionId?: string;
  method?: string;
  params?: { sessionId?: string };
  result?: unknown;
  error?: { message: string };
}

interface Call {
  method: string;
  target: Target;
  resolve(result: unknown): void;
  reject(error: Error): void;
}

/** The page, the worker or the browser ended before it answered. */
export class TargetClosedError extends Error {}

/** One thing that the protocol talks to: the browser itself, a page, a frame or a worker. */
export class Target extends EventEmitter<Events & { detached: [] }> {
  detached = false;

  constructor(
    private readonly connection: Connection,
    readonly sessionId?: string,
  ) {
    super();
    this.setMaxListeners(0);
  }

  /** Like `on`, for a listener that the target outlives. */
  listen<Name extends keyof Events>(name: Name, until: AbortSignal, listener: (...values: Events[Name]) => void): void {
    const emitter = this as EventEmitter;
    emitter.on(name, listener as () => void);
    until.addEventListener('abort', () => emitter.off(name, listener as () => void));
  }

  send<Method extends keyof Commands>(
    method: Method,
    ...[params]: Commands[Method]['paramsType']
  ): Promise<Commands[Method]['returnType']> {
    return this.connection.call(this, method, params) as Promise<Commands[Method]['returnType']>;
  }
}

/** The browser's debugging pipe: JSON texts, each ended by a zero byte, with flat sessions. */
export class Connection {
  readonly browser = new Target(this);
  private readonly targets = new Map<string, Target>();
  private readonly calls = new Map<number, Call>();
  private lastId = 0;

  constructor(
    input: Readable,
    private readonly output: Writable,
  ) {
    let unfinished = '';
    input.setEncoding('utf8').on('data', (chunk: string) => {
      const texts = chunk.split('\0');
      texts[0] = unfinished + texts[0];
      unfinished = texts.pop() ?? '';
      for (const text of texts) this.receive(JSON.parse(text));
    });
    input.on('close', () => {
      for (const target of [...this.targets.values(), this.browser]) this.detach(target);
    });
    // A broken pipe closes the input too, and is dealt with there.
    input.on('error', () => {});
    output.on('error', () => {});
  }

  /** The target behind a session, also one that the browser attached by itself. */
  target(sessionId: string): Target {
    const target = this.targets.get(sessionId) ?? new Target(this, sessionId);
    this.targets.set(sessionId, target);
    return target;
  }

  async attach(targetId: string): Promise<Target> {
    const { sessionId } = await this.browser.send('Target.attachToTarget', { targetId, flatten: true });
    return this.target(sessionId);
  }

  call(target: Target, method: string, params: unknown): Promise<unknown> {
    if (target.detached) return Promise.reject(new TargetClosedError(`${method}: the target is closed`));
    const id = ++this.lastId;
    this.output.write(`${JSON.stringify({ id, method, params, sessionId: target.sessionId })}\0`);
    return new Promise((resolve, reject) => this.calls.set(id, { method, target, resolve, reject }));
  }

  private receive({ id, sessionId, method, params, result, error }: Incoming): void {
    if (id !== undefined) {
      const call = this.calls.get(id);
      this.calls.delete(id);
      if (error) call?.reject(new Error(`${call.method}: ${error.message}`));
      else call?.resolve(result);
      return;
    }
    const leaving = method === 'Target.detachedFromTarget' && this.targets.get(params?.sessionId ?? '');
    if (leaving) this.detach(leaving);
    const source: EventEmitter | undefined = sessionId ? this.targets.get(sessionId) : this.browser;
    try {
      if (method) source?.emit(method, params);
    } catch (failure) {
      // A listener's fault must not cost the messages that came in the same chunk.
      queueMicrotask(() => {
        throw failure;
      });
    }
  }

  private detach(target: Target): void {
    target.detached = true;
    this.targets.delete(target.sessionId ?? '');
    for (const [id, call] of this.calls) {
      if (call.target !== target) continue;
      this.calls.delete(id);
      call.reject(new TargetClosedError(`${call.method}: the target is closed`));
    }
    target.emit('detached');
  }
}
