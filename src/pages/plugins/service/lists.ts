import { map, type Observable } from 'rxjs';
import type { Change } from './live-data';

/**
 * Fails for an answer that is no list, such as the page of a proxy.
 * @param complete Fills in what the service may leave out.
 */
export function itemsOf<Given, Item>(
  answer$: Observable<{ items: Given[] }>,
  complete: (item: Given) => Item,
): Observable<Item[]> {
  return answer$.pipe(
    map((answer) => {
      if (!Array.isArray(answer?.items)) throw new Error('The answer holds no list');
      return answer.items.map((item) => complete(item));
    }),
  );
}

/** Replaces the item with the same key where it stands, or puts a new one first. */
export function upsert<Item>(item: Item, key: keyof Item): Change<Item[]> {
  return (items) =>
    items.some((other) => other[key] === item[key])
      ? items.map((other) => (other[key] === item[key] ? item : other))
      : [item, ...items];
}
