/** Calls a listener once the page's own have had their say about a user's event, even if they stop it on its way. */
export function afterPage<Type extends keyof WindowEventMap>(
  type: Type,
  listener: (event: WindowEventMap[Type]) => void,
): void {
  addEventListener(
    type,
    (event) => {
      if (!event.isTrusted) return;
      const done = new AbortController();
      const check = (seen: Event) => {
        const isLast = seen.cancelBubble || (seen.currentTarget === window && seen.eventPhase === Event.BUBBLING_PHASE);
        if (seen !== event || !isLast) return;
        done.abort();
        listener(event);
      };
      // Added now, these come behind the page's on every stop of the way.
      for (const stop of event.composedPath()) {
        for (const capture of [true, false]) stop.addEventListener(type, check, { capture, signal: done.signal });
      }
      setTimeout(() => done.abort());
    },
    true,
  );
}
