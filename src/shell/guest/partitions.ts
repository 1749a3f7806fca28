import type { Session } from '../api/session';
import { readIfThere } from '../application/folders';
import { replaceFileSync } from '../files/replace-file';
import { guests, pages } from '../page/pages';

/**
 * The browser has no partitions for frames. So a name stands for the origins that its guests have shown. Their data
 * outlives the run, and so must this list.
 */
export class Partitions {
  private known?: Map<string, string[]>;

  /** @param site That of the embedding pages. */
  constructor(
    private readonly file: string,
    private readonly site: string,
    private readonly cookies: Session['cookies'],
  ) {}

  recordVisit(name: string, url: string): void {
    if (!name || !/^https?:/.test(url)) return;
    const { origin } = new URL(url);
    if (!this.originsOf(name).includes(origin)) this.store(name, [...this.originsOf(name), origin]);
  }

  async clear(name: string): Promise<void> {
    const origins = this.originsOf(name);
    if (origins.length === 0) return;
    // The browser's own target has no storage to clear.
    const target = await [...pages.values()][0]?.attached;
    if (!target) throw new Error('A partition can be cleared only while a window is open');

    await Promise.all([
      // It can't be emptied for one origin, and nothing is lost with it.
      target.send('Network.clearBrowserCache'),
      ...origins.flatMap((origin) => [
        // A frame's storage belongs to its origin together with the site around it. The browser could be asked for
        // this key, but just after a navigation it often tells that of the former document.
        target.send('Storage.clearDataForStorageKey', { storageKey: `${origin}/^0${this.site}`, storageTypes: 'all' }),
        this.clearCookies(origin),
      ]),
    ]);

    const isShown = (origin: string) => [...guests.values()].some(({ url }) => url.startsWith(`${origin}/`));
    const mayHaveData = (origin: string) => !origins.includes(origin) || isShown(origin);
    this.store(name, this.originsOf(name).filter(mayHaveData));
  }

  private async clearCookies(origin: string): Promise<void> {
    const all = await this.cookies.list();
    await Promise.all(all.map(({ name, path }) => this.cookies.remove(origin + path, name)));
  }

  private originsOf(name: string): string[] {
    return this.all.get(name) ?? [];
  }

  private get all(): Map<string, string[]> {
    try {
      this.known ??= new Map(JSON.parse(readIfThere(this.file) ?? '[]'));
    } catch (error) {
      console.error(`${this.file} can't be read, so what guests stored earlier can't be cleared: ${error}`);
      this.known = new Map();
    }
    return this.known;
  }

  private store(name: string, origins: string[]): void {
    const text = JSON.stringify([...this.all.set(name, origins)]);
    try {
      replaceFileSync(this.file, text);
    } catch (error) {
      console.error(`${this.file} can't be written: ${error}`);
    }
  }
}
