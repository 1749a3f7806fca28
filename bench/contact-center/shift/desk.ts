import { setTimeout as delay } from 'node:timers/promises';
import type { Locator, Page } from 'playwright-core';
import { centerOf } from '../../../test/support/contact-center';
import type { LocalService } from '../../../test/support/service';
import { Ledger } from './ledger';

export type Area = 'chat' | 'calls' | 'contacts' | 'contact-center';

export const closing = 'Close and go available';
const patienceMs = 90_000;

export async function until(what: string, isTrue: () => Promise<unknown>): Promise<void> {
  for (const deadline = Date.now() + patienceMs; !(await isTrue()); await delay(20))
    if (Date.now() > deadline) throw new Error(`This never came: ${what}`);
}

const countRefusals = `{
  window.refusals = 0;
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes)
      for (const node of addedNodes)
        if (node.matches?.('strell-toast[data-kind="dangerous"]')) refusals++;
  }).observe(document.querySelector('app-toasts'), { childList: true });
}`;

/** What an agent sits at: the host's window, and the service behind it. */
export class Desk {
  readonly ledger = new Ledger();
  private readonly wrongStatuses: string[] = [];
  private texts = 0;

  constructor(
    readonly host: Page,
    readonly service: LocalService,
  ) {
    host.setDefaultTimeout(patienceMs);
  }

  async sitDown(): Promise<void> {
    await this.host.evaluate(countRefusals);
    await this.open('contact-center');
    await this.button('Go available').click();
  }

  button(name: string): Locator {
    return this.host.getByRole('button', { name, exact: true });
  }

  /** Ends the call or the e-mail in hand. */
  async close(): Promise<void> {
    await this.button(closing).click();
    // Not `waitForSelector`: the handle that it gives would keep the element.
    await this.host.locator('#dashboard').waitFor();
  }

  /** A text that nothing else has. */
  write(what: string): string {
    return `${what} ${++this.texts}.`;
  }

  center() {
    return centerOf(this.service);
  }

  async open(area: Area): Promise<void> {
    await this.host.click(`.${area}-tab .tab-selector`);
  }

  /** The top bar's status and the service's, once they had time to agree. */
  async compareStatus(): Promise<void> {
    let shown: string | null;
    let held: string | undefined;
    const agree = async () => {
      shown = await this.host.locator('#status-switcher-selected').getAttribute('data-qa-selected');
      held = (await this.center()).sessions[0]?.state.status;
      return shown === held;
    };
    await until('one status', agree).catch(() => {
      this.wrongStatuses.push(`The status ${held} showed as ${shown}.`);
    });
  }

  async differences(): Promise<string[]> {
    return [...this.wrongStatuses, ...this.ledger.differences(await this.center())];
  }

  /**
   * Those that tell of a failure wait for the agent, and the same failure again would only keep its toast.
   * @returns How many have told of a failure.
   */
  async closeToasts(): Promise<number> {
    const closeAll = `{
      const toasts = document.querySelectorAll('strell-toast');
      for (const toast of toasts) toast.querySelector('button:last-child').click();
      toasts.length === 0;
    }`;
    await until('a screen without toasts', () => this.host.evaluate<boolean>(closeAll));
    return this.refusals();
  }

  /** How many toasts have told of a failure. */
  refusals(): Promise<number> {
    return this.host.evaluate<number>('refusals');
  }

  /** Presses a button until what it leads to shows; again only when the screen has told of a failure. */
  async press(name: string, next: Locator): Promise<void> {
    let before: number;
    do {
      before = await this.closeToasts();
      await this.button(name).click();
      await until(`what "${name}" leads to`, async () => (await next.isVisible()) || (await this.refusals()) > before);
    } while (!(await next.isVisible()));
  }
}
