import type { Session } from '../api/session';
import type { Target } from '../browser/connection';

/** A frame's storage belongs to its origin together with the site around it. Clearing by origin would miss it. */
interface Visit {
  hostname: string;
  storageKey: Promise<string | undefined>;
  /** Of the embedding page: the browser's own target has no storage. */
  window: Target;
}

/** The browser has no partitions for frames. So a name stands for the origins that its guests have shown in this run. */
const partitions = new Map<string, Map<string, Visit>>();

export function recordVisit(partition: string, url: string, frame: Target, frameId: string, window: Target): void {
  const { protocol, origin, hostname } = new URL(url);
  if (!partition || !/^https?:$/.test(protocol)) return;
  const visits = partitions.get(partition) ?? new Map<string, Visit>();
  const earlier = visits.get(origin)?.storageKey;
  const storageKey = frame.send('Storage.getStorageKeyForFrame', { frameId }).then(
    // The frame may have moved on.
    (found) => (found.storageKey.startsWith(`${origin}/`) ? found.storageKey : earlier),
    () => earlier,
  );
  partitions.set(partition, visits.set(origin, { hostname, storageKey, window }));
}

export async function clearPartition(name: string, cookies: Session['cookies']): Promise<void> {
  const visits = [...(partitions.get(name)?.values() ?? [])];
  await Promise.all(visits.map((visit) => Promise.all([clearStorage(visit), clearCookies(visit, cookies)])));
}

async function clearStorage({ window, ...visit }: Visit): Promise<void> {
  const storageKey = await visit.storageKey;
  if (storageKey) await window.send('Storage.clearDataForStorageKey', { storageKey, storageTypes: 'all' });
  // It can't be emptied for one origin, and nothing is lost with it.
  await window.send('Network.clearBrowserCache');
}

async function clearCookies({ hostname }: Visit, cookies: Session['cookies']): Promise<void> {
  const all = await cookies.list();
  await Promise.all(all.map(({ name, path }) => cookies.remove(`https://${hostname}${path}`, name)));
}
