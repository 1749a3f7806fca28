import { setTimeout as delay } from 'node:timers/promises';
import type { Target } from '../browser/connection';
import type { Navigation } from './navigation';
import type { PageHost } from './page-host';
import type { PageLink } from './page-link';

const farewellTimeMs = 3000;
const repeatMs = 200;
const patienceMs = 5000;
const comingUpMs = 150;

/**
 * The page's script cancels every `beforeunload` that it hasn't been told of, and the browser then asks whether to
 * leave. That question is how a close reaches the main process. It shows until it is answered, so that happens at once.
 * But a minimized window first comes up to ask: answered before it has, it would stay there, and dark.
 */
export class Closing {
  private isAgreed = false;
  /** The page stands still until the user has answered it. */
  private isAskingUser = false;

  constructor(
    private readonly target: Target,
    private readonly link: PageLink,
    navigation: Navigation,
    host: PageHost,
  ) {
    target.on('Page.javascriptDialogClosed', () => (this.isAskingUser = false));
    target.on('Page.javascriptDialogOpening', async ({ type }) => {
      this.isAskingUser = type !== 'beforeunload';
      if (this.isAskingUser) return;
      const accept = this.isAgreed || navigation.isStarting;
      navigation.isStarting = false;
      if (!accept && host.window.minimized) await delay(comingUpMs);
      await target.send('Page.handleJavaScriptDialog', { accept }).catch(() => {});
      if (!accept) host.closeAsked();
    });
  }

  /** The browser asks only for a document that the user has touched, or seems to have. */
  arm(): void {
    void this.link.tell({ type: 'seem-touched' }, { userGesture: true });
  }

  async isSilent(): Promise<boolean> {
    const says = this.target.send('Runtime.evaluate', { expression: '0' }).catch(() => {});
    return (await Promise.race([says, delay(patienceMs, 'nothing')])) === 'nothing' && !this.isAskingUser;
  }

  /** @param force Ends a page that doesn't react. */
  close(force: () => void): void {
    this.isAgreed = true;
    const timer = setTimeout(force, farewellTimeMs);
    this.target.once('detached', () => clearTimeout(timer));
    this.closeUntilGone().catch(force);
  }

  /** The browser drops a close while it is still busy with the canceled one, and doesn't tell when that is over. */
  private async closeUntilGone(): Promise<void> {
    await this.link.tell({ type: 'allow-unload' });
    while (!this.target.detached) {
      await this.target.send('Page.close');
      await delay(repeatMs);
    }
  }
}
