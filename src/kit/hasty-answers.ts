import { isTextField } from './held-enter';

const pauseMs = 1000;

const openDialog = () => [...document.querySelectorAll('[role="dialog"], [role="alertdialog"]')].at(-1);

/**
 * Nobody answers a question before having seen it: the second half of a double click, or what is still being typed when
 * the question comes, was meant for what lay there before. So it is with what a closing question uncovers. For each page
 * once.
 */
export function ignoreHastyAnswers(): void {
  let seen: Element | undefined;
  let lastPressAt = -pauseMs;

  function refuse(event: Event): void {
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  function checkClick(event: MouseEvent): void {
    if (event.detail > 1 && openDialog() !== seen) refuse(event);
    else {
      seen = openDialog();
      lastPressAt = event.timeStamp;
    }
  }

  function checkKey(event: KeyboardEvent): void {
    const { key, target, timeStamp } = event;
    const isUnaware = timeStamp - lastPressAt < pauseMs && (key === 'Enter' || key.length === 1);
    lastPressAt = timeStamp;
    if (!isUnaware || openDialog() === seen) seen = openDialog();
    else if ((key === 'Enter' || key === ' ') && !isTextField(target)) refuse(event);
  }

  addEventListener('mousedown', checkClick, true);
  addEventListener('click', checkClick, true);
  addEventListener('keydown', checkKey, true);
}
