/*
 * Connects the store to the embedder's custom element in both directions. Call state goes down as
 * attributes, and the element's custom events come back as reactions that dispatch to the store.
 * The container decides whether there is a call to show, and the bridge lives only as long as
 * there is.
 */
import { createElement, useEffect, useRef } from 'react';
import { type CallBarValues, callBarTag, callBarValuesOf, selectCallBarState } from '../host';
import { CallMode, getStoredLanguage } from '../model';
import { selectIsMirrowMode, useAppSelector, useAppStore } from '../state';
import { callBarReactions } from './call-bar-reactions';

function CallBarElementBridge({ values }: { values: CallBarValues }) {
  const store = useAppStore();
  const element = useRef<HTMLElement>(null);

  // Undefined removes an attribute, but false is written as "false" and an object as JSON. A name
  // that is missing from the values altogether keeps its former attribute.
  useEffect(() => {
    for (const [name, value] of Object.entries(values)) {
      if (value === undefined) element.current?.removeAttribute(name);
      else element.current?.setAttribute(name, typeof value === 'object' ? JSON.stringify(value) : String(value));
    }
  }, [values]);

  useEffect(() => {
    const bar = element.current;
    const listeners = Object.entries(callBarReactions(store)).map(([name, react]) => {
      const listener = (event: Event) => react((event as CustomEvent).detail);
      bar?.addEventListener(name, listener);
      return () => bar?.removeEventListener(name, listener);
    });
    // Each function removes the very listener that was added, so a new store doesn't leave the old
    // one reacting too.
    return () => listeners.forEach((remove) => void remove());
  }, [store]);

  return createElement(callBarTag, { ref: element });
}

/** Outside the desktop, the embedder's element controls the call. The desktop draws a bar of its own. */
export function CallBarContainer() {
  // In mirrow mode the selector gives undefined throughout, so changes of the call don't render
  // this again.
  const state = useAppSelector((root) => (selectIsMirrowMode(root) ? undefined : selectCallBarState(root)));
  const mode = state?.firstCall.mode;
  if (!state || !mode || mode === CallMode.Ended) return null;
  return <CallBarElementBridge values={callBarValuesOf(state, getStoredLanguage())} />;
}
