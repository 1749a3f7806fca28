const textFields = 'textarea, [contenteditable="true"], input:not([type="radio"], [type="checkbox"])';

export const isTextField = (target: EventTarget | null): boolean =>
  target instanceof Element && target.matches(textFields);

/**
 * A held Enter or Space presses once. Its repetitions would act on whatever has the focus by then, so they go on only
 * where they write into the text field in which the key was pressed. For each page once, before its other listeners.
 */
export function pressHeldKeysOnce(): void {
  let pressedIn: EventTarget | null = null;
  const isPressing = ({ key }: KeyboardEvent) => key === 'Enter' || key === ' ';

  const refuseRepetition = (event: KeyboardEvent) => {
    const { key, repeat, target } = event;
    if (!isPressing(event)) return;
    if (!repeat) pressedIn = target;
    const writes = isTextField(target) && (key === ' ' || !(target instanceof HTMLInputElement));
    if (!repeat || (writes && target === pressedIn)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener('keydown', refuseRepetition, true);
  // The next press may begin in a context menu, unseen by the page.
  const forgetPress = (event: KeyboardEvent) => {
    if (isPressing(event)) pressedIn = null;
  };
  addEventListener('keyup', forgetPress, true);
}
