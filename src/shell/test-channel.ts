/** Something that a test may reach by name: what Linux can only record, and events that only the world can raise. */
export interface Exposed {
  get?(): unknown;
  set?(value: never): unknown;
  raise?(event: never, ...values: never[]): unknown;
}

export type TestRequest = { id?: number } & (
  | { get: string }
  | { set: string; value: unknown }
  | { raise: string; event: string; values?: unknown[] }
);

export type TestReply = { id?: number } & ({ value: unknown } | { error: string });

/** Answers the parent process over Node's message channel, once opened; only `--shell-test` opens it. */
export class TestChannel {
  isOpen = false;
  private readonly exposed = new Map<string, Exposed>();

  /** @returns What takes it away again. */
  expose(name: string, thing: Exposed): () => void {
    this.exposed.set(name, thing);
    return () => this.exposed.get(name) === thing && this.exposed.delete(name);
  }

  /** A value that a test can read and replace. */
  recorded<Value>(name: string, value: Value): { value: Value } {
    const record = { value };
    this.expose(name, { get: () => record.value, set: (next: Value) => (record.value = next) });
    return record;
  }

  open(): void {
    this.isOpen = true;
    // A test that is killed must not leave its application behind.
    process.on('disconnect', () => process.exit(1));
    process.on('message', async (request: TestRequest) => {
      const reply: TestReply = await this.answer(request).then(
        (value) => ({ id: request.id, value }),
        (error) => ({ id: request.id, error: String(error) }),
      );
      // The request may have ended the application, or the parent may be gone.
      process.send?.(reply, undefined, undefined, () => {});
    });
    process.channel?.unref();
  }

  private async answer(request: TestRequest): Promise<unknown> {
    if ('get' in request) return this.exposed.get(request.get)?.get?.();
    const name = 'set' in request ? request.set : request.raise;
    const thing = this.exposed.get(name);
    if ('set' in request && thing?.set) return thing.set(request.value as never);
    if ('raise' in request && thing?.raise) {
      return thing.raise(request.event as never, ...((request.values ?? []) as never[]));
    }
    throw new Error(`"${name}" doesn't exist or can't do that`);
  }
}

export const tests = new TestChannel();
