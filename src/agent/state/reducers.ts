import type { PayloadAction } from '@reduxjs/toolkit';

/** The reducer of an action that changes nothing and is only heard by workers. */
export function signal<Payload = void>() {
  return (_state: unknown, _action: PayloadAction<NoInfer<Payload>>): void => {};
}

/** `set('name')` is the reducer that stores its payload as that member. */
export function setterFor<State>() {
  return <Key extends keyof State>(key: Key) =>
    (state: Pick<State, Key>, action: PayloadAction<State[Key]>): void => {
      state[key] = action.payload;
    };
}
