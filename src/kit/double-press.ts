import { isTextField } from './held-enter';

const samePressMs = 1000;

const openDialog = () => [...document.querySelectorAll('[role="dialog"], [role="alertdialog"]')].at(-1);

/**
 * The second half of a double click, or of an Enter pressed twice, was meant for what lay there at the first. It answers
 * no question that has just been raised, and presses nothing behind one that has just closed. For each page once.
 */
export function keepDoublePressTogether(): void {
  let dialog: Element | undefined;
  let pressedAt = -samePressMs;

  function check(event: MouseEvent | KeyboardEvent, isSecond: boolean): void {
    const isMeant = openDialog() === dialog;
    if (isSecond && !isMeant) {
      event.preventDefault();
      event.stopImmediatePropagation();
    } else if (event.type !== 'click') {
      dialog = openDialog();
      pressedAt = event.timeStamp;
    }
  }
  const checkClick = (event: MouseEvent) => check(event, event.detail > 1);
  addEventListener('mousedown', checkClick, true);
  addEventListener('click', checkClick, true);
  addEventListener(
    'keydown',
    (event) => {
      const presses = (event.key === 'Enter' || event.key === ' ') && !isTextField(event.target);
      if (presses) check(event, event.timeStamp - pressedAt < samePressMs);
      // With any other key the user has moved on.
      else pressedAt = -samePressMs;
    },
    true,
  );
}
