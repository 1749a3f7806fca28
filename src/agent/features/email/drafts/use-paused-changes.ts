/*
 * Collects edits to a draft as reader functions, one per field, and dispatches them as a single
 * update after 300 ms without a new edit. Code that needs the store up to date sooner has to call
 * flush first.
 */
import { useEffect, useMemo } from 'react';
import type { DraftFields } from '../../../model';
import { useAppDispatch } from '../../../state';
import type { DraftKind } from '../workers/draft-kinds';

const pauseMs = 300;

/** What is typed reaches the draft at the next pause, and at the latest when the screen is left. */
export function usePausedChanges({ update }: DraftKind) {
  const dispatch = useAppDispatch();
  const changes = useMemo(() => {
    const waiting = new Map<keyof DraftFields, () => string>();
    let timer: ReturnType<typeof setTimeout>;

    function cancel() {
      clearTimeout(timer);
      waiting.clear();
    }
    function flush() {
      // The readers run here and not at each key, so ten edits of one field within a pause cost
      // one read, that of the last reader.
      const fields = [...waiting].map(([field, read]) => [field, read()]);
      // Has to follow the reading, since it empties the map.
      cancel();
      if (fields.length > 0) dispatch(update(Object.fromEntries(fields)));
    }
    function add(field: 'subject' | 'htmlBody', read: () => string) {
      waiting.set(field, read);
      clearTimeout(timer);
      timer = setTimeout(flush, pauseMs);
    }
    return { add, flush, cancel };
  }, [update, dispatch]);

  useEffect(() => changes.flush, [changes]);
  return changes;
}
