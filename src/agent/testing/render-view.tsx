/*
 * Renders a view over a store of its own and returns the queries together with the means to drive
 * and inspect it. The reducer is wrapped so that each action is noted before it changes the state,
 * and `countOf` counts in that same list.
 */
import { configureStore, type UnknownAction } from '@reduxjs/toolkit';
import { act, render } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { PropsWithChildren, ReactNode } from 'react';
import { Provider } from 'react-redux';
import { idleInterop, type KessaInteropService, rootReducer } from '../state';
import { ThemeRoot } from '../ui';

interface Setting {
  /** Dispatched before the first render. */
  before?: UnknownAction[];
  interop?: Partial<KessaInteropService>;
}

/** A view over the real reducers, without workers: for what it shows of a state, and what it asks for. */
export function renderView(view: ReactNode, { before = [], interop }: Setting = {}) {
  const actions: UnknownAction[] = [];
  const store = configureStore({
    reducer: (state: Parameters<typeof rootReducer>[0], action: UnknownAction) => {
      // Redux sends its own first action through here as well, so the list already has an entry
      // before those of `before` are dispatched.
      actions.push(action);
      return rootReducer(state, action);
    },
    preloadedState: { kessaInterop: { ...idleInterop, ...interop } },
    middleware: (defaults) => defaults({ serializableCheck: false, immutableCheck: false }),
  });
  for (const action of before) store.dispatch(action);

  const wrapper = ({ children }: PropsWithChildren) => (
    <Provider store={store}>
      <ThemeRoot>{children}</ThemeRoot>
    </Provider>
  );
  return {
    ...render(view, { wrapper }),
    store,
    actions,
    user: userEvent.setup(),
    // One `act` around the whole batch lets React finish the renders and effects of all these
    // actions before the test reads the document.
    dispatch: (...sent: UnknownAction[]) => act(() => sent.forEach((action) => void store.dispatch(action))),
    countOf: ({ type }: { type: string }) => actions.filter((action) => action.type === type).length,
  };
}

export function byId(id: string): HTMLElement {
  const element = document.getElementById(id);
  if (!element) throw new Error(`Nothing has the id "${id}".`);
  return element;
}
