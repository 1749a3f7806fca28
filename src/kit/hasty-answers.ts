import { isTextField } from './held-enter';

const pauseMs = 1000;

const openDialog = () => [...document.querySelectorAll('[role="dialog"], [role="alertdialog"]')].at(-1);

const controlAt = ({ target }: Event) => target instanceof Element && target.closest('button, a, [role], [tabindex]');

/**
 * Nobody answers a question before having seen it: the second half of a double click, or what is still being typed when
 * the question comes, was meant for what lay there before. So it is with what a closing question uncovers, and a double
 * click presses no button that has taken the place of the first. For each page once.
 */
export function ignoreHastyAnswers(): void {
  let seen: Element | undefined;
  let clicked: ReturnType<typeof controlAt>;
  let lastPressAt = -pauseMs;

  function refuse(event: Event): void {
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  function checkClick(event: MouseEvent): void {
    if (event.detail > 1 && controlAt(event) !== clicked) refuse(event);
    else {
      clicked = controlAt(event);
      seen = openDialog();
      lastPressAt = event.timeStamp;
    }
  }

  function checkKey(event: KeyboardEvent): void {
    const { key, target, timeStamp } = event;
    const isUnaware = timeStamp - lastPressAt < pauseMs && (key === 'Enter' || key.length === 1);
    const isHasty = isUnaware && openDialog() !== seen;
    if (!isHasty) seen = openDialog();
    if (isHasty && (key === 'Enter' || key === ' ') && !isTextField(target)) refuse(event);
    // Somebody who goes on pressing is heard without a pause.
    else lastPressAt = timeStamp;
  }

  addEventListener('mousedown', checkClick, true);
  addEventListener('click', checkClick, true);
  addEventListener('keydown', checkKey, true);
}
