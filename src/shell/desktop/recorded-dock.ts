/*
 * Holds in memory the bounces that haven't been cancelled and the latest badge, and lets a test
 * read them as "dock".
 */
import type { Dock } from '../api/desktop';
import type { TestChannel } from '../test-channel';

export class RecordedDock implements Dock {
  private readonly bounces = new Map<number, string>();
  private lastBounce = 0;
  private badge = '';

  constructor(tests: TestChannel) {
    tests.expose('dock', { get: () => ({ bounces: [...this.bounces.values()], badge: this.badge }) });
  }

  bounce(kind: 'critical'): number {
    // Numbers start at 1 and aren't used again, so cancelling an old bounce can't remove a newer
    // one.
    this.bounces.set(++this.lastBounce, kind);
    return this.lastBounce;
  }

  cancelBounce(id: number): void {
    this.bounces.delete(id);
  }

  setBadge(text: string): void {
    this.badge = text;
  }
}
