import type { Session } from '../api/session';
import type { Target } from '../browser/connection';

/**
 * The browser has no partitions for frames. So a name stands for the origins that its guests have shown in this run,
 * each with the target of the embedding page: the browser's own target has no storage to clear.
 */
const partitions = new Map<string, Map<string, Target>>();

export function recordVisit(partition: string, url: string, embedder: Target): void {
  if (!partition || !/^https?:/.test(url)) return;
  partitions.set(partition, (partitions.get(partition) ?? new Map()).set(new URL(url).origin, embedder));
}

/** @param site That of the embedding page. */
export async function clearPartition(name: string, site: string, cookies: Session['cookies']): Promise<void> {
  const clearings = [...(partitions.get(name) ?? [])].flatMap(([origin, embedder]) => [
    // A frame's storage belongs to its origin together with the site around it. The browser could be asked for this
    // key, but just after a navigation it often tells that of the former document.
    embedder.send('Storage.clearDataForStorageKey', { storageKey: `${origin}/^0${site}`, storageTypes: 'all' }),
    // It can't be emptied for one origin, and nothing is lost with it.
    embedder.send('Network.clearBrowserCache'),
    clearCookies(origin, cookies),
  ]);
  await Promise.all(clearings);
}

async function clearCookies(origin: string, cookies: Session['cookies']): Promise<void> {
  const all = await cookies.list();
  await Promise.all(all.map(({ name, path }) => cookies.remove(origin + path, name)));
}
