import { isTextField } from './held-enter';

const pauseMs = 1000;

const openDialog = () => [...document.querySelectorAll('[role="dialog"], [role="alertdialog"]')].at(-1);

const controls = 'button, a, [role]:not([role="img"]), [tabindex]';

const controlAt = ({ target }: Event) => target instanceof Element && target.closest(controls);

/** What a press does, as the control tells it. Text elsewhere than on a button may change at any time. */
const meaningOf = (control: ReturnType<typeof controlAt>) =>
  control &&
  [
    control.matches('button') && control.textContent,
    ...['aria-label', 'aria-pressed', 'aria-expanded'].map((name) => control.getAttribute(name)),
  ].join('\n');

/**
 * Nobody answers a question before having seen it: the second half of a double click, or what is still being typed when
 * the question comes, was meant for what lay there before. So it is with what a closing question uncovers, and a double
 * click presses no button that has taken the place of the first, or whose meaning the first has changed. For each page
 * once.
 */
export function ignoreHastyAnswers(): void {
  let seen: Element | undefined;
  let clicked: ReturnType<typeof controlAt>;
  let meaning: ReturnType<typeof meaningOf>;
  let lastPressAt = -pauseMs;

  function refuse(event: Event): void {
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  function checkClick(event: MouseEvent): void {
    const control = controlAt(event);
    // Somebody who goes on clicking means it.
    const isUndoing = meaningOf(control) !== meaning && event.timeStamp - lastPressAt < pauseMs;
    if (event.detail > 1 && (control !== clicked || isUndoing)) refuse(event);
    else {
      clicked = control;
      meaning = meaningOf(control);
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
