import type { Target } from '../browser/connection';
import { unlessClosed } from '../browser/control-extension';

/** Who gets the camera and the microphone. The browser goes by origin, and would ask the user about any other. */
export class MediaPermissions {
  private readonly grants = new Set<{ origin: string }>();

  constructor(private readonly browser: Target) {}

  denyAll(): void {
    this.set('denied');
  }

  allow(origin: string): () => void {
    const grant = { origin };
    this.grants.add(grant);
    this.set('granted', origin);
    return () => {
      this.grants.delete(grant);
      if (![...this.grants].some((other) => other.origin === origin)) this.set('denied', origin);
    };
  }

  private set(setting: 'granted' | 'denied', origin?: string): void {
    for (const name of ['camera', 'microphone']) {
      this.browser.send('Browser.setPermission', { origin, permission: { name }, setting }).catch(unlessClosed);
    }
  }
}
