const minuteMs = 60_000;
const most = { messages: 1000, characters: 2 * 1024 * 1024 };

/** What one page may write to the log in a minute: far more than support needs, and far less than fills a disk. */
export class LogAllowance {
  private endsAt = 0;
  private messages = 0;
  private characters = 0;
  private leftOut = 0;

  /** @param report Hears once a minute how many messages were left out, if any. */
  constructor(private readonly report: (leftOut: number) => void) {}

  /** @returns False for a message that is to be left out. */
  take(characters: number): boolean {
    const now = performance.now();
    if (now >= this.endsAt) {
      this.endsAt = now + minuteMs;
      this.messages = 0;
      this.characters = 0;
    }
    this.messages++;
    this.characters += characters;
    if (this.messages <= most.messages && this.characters <= most.characters) return true;
    if (this.leftOut++ === 0) setTimeout(() => this.tell(), this.endsAt - now).unref();
    return false;
  }

  private tell(): void {
    this.report(this.leftOut);
    this.leftOut = 0;
  }
}
