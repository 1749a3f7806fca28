/** As long as the browser lets a click open a window. */
const lifetimeMs = 5000;

/** The leave that a user's click or key gives a page: for one thing, and not for long. */
export class UserAction {
  private endsAt = 0;

  /** @param work It lasts, too, while this goes on. */
  happened(work?: Promise<unknown>): void {
    this.endsAt = work ? Number.POSITIVE_INFINITY : performance.now() + lifetimeMs;
    void work?.then(() => this.endsAt && this.happened());
  }

  get isThere(): boolean {
    return performance.now() < this.endsAt;
  }

  take(): boolean {
    const { isThere } = this;
    this.endsAt = 0;
    return isThere;
  }
}
