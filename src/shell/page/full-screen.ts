import type { Target } from '../browser/connection';
import type { PageLink } from './page-link';

/** From the page's request to the browser's answer. */
const requestMs = 1000;

/**
 * A page in full screen fills its window, and the shell makes that fill the screen. Left alone, the browser would do
 * both, and as an application's it never gives the screen back. It leaves the window alone while something watches it.
 */
export class FullScreen {
  private isOn = false;
  private request?: NodeJS.Timeout;
  /** How many of the window's changes the page has still to follow, one after another. */
  private orders = 0;
  private latestOrder: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly target: Target,
    private readonly link: PageLink,
    private readonly listener: { filled(isOn: boolean): void; takenByBrowser(): void },
  ) {}

  /** The page, or one of its frames, is about to ask for it. It may stand still meanwhile, so nothing waits for it. */
  expect(): void {
    clearTimeout(this.request);
    this.request = setTimeout(() => this.settle(), requestMs);
    this.watch(true);
  }

  changed(isOn: boolean): void {
    if (this.orders > 0) return;
    // For a video's controls or a frame of another site, whose request nobody announces.
    if (isOn && !this.isOn && !this.request) this.listener.takenByBrowser();
    else if (isOn !== this.isOn) {
      this.isOn = isOn;
      this.listener.filled(isOn);
    }
    if (this.request) this.settle();
  }

  /** The window fills the screen, or no longer does. */
  follow(isOn: boolean): void {
    if (isOn === this.isOn) return;
    this.isOn = isOn;
    this.orders++;
    this.latestOrder = this.latestOrder.then(() => this.order(isOn)).finally(() => this.orders--);
  }

  private async order(isOn: boolean): Promise<void> {
    if (isOn) this.expect();
    await this.link.tell({ type: 'full-screen', isOn }, { userGesture: isOn });
  }

  private settle(): void {
    clearTimeout(this.request);
    this.request = undefined;
    this.watch(false);
  }

  private watch(enabled: boolean): void {
    this.target.send('Emulation.setFocusEmulationEnabled', { enabled }).catch(() => {});
  }
}
