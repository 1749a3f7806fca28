/** An SDK that never loads must not cost more memory than this. */
const limit = 2000;

/** Calls to an SDK that loads late. They wait for it, and then run in order. */
export class HeldCalls<Sdk> {
  private held?: ((sdk: Sdk) => unknown)[] = [];
  private sdk?: Sdk;

  /** The loaded SDK, until `close`. */
  get loaded(): Sdk | undefined {
    return this.sdk;
  }

  /** @returns The call's result if it ran at once. */
  run<Result>(call: (sdk: Sdk) => Result): Result | undefined {
    if (this.sdk) return call(this.sdk);
    if (this.held && this.held.length < limit) this.held.push(call);
    return undefined;
  }

  release(sdk: Sdk): void {
    const { held } = this;
    if (!held) return;
    this.held = undefined;
    this.sdk = sdk;
    for (const call of held) call(sdk);
  }

  /** Drops what waits, and every later call. */
  close(): void {
    this.held = undefined;
    this.sdk = undefined;
  }
}
