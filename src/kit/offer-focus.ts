import { isTextField } from './held-enter';

const lists = '[role="listbox"], [role="menu"]';
const workplaces = `iframe, ${lists}, [aria-expanded="true"], [aria-modal="true"]`;
const pressable = 'a, button, input, [role]';
const unawareMs = 1000;
const aboutToWriteMs = 3000;

/** A second in the life of an element. It lasts longer on a busy machine, which shows late what has appeared. */
class Moment {
  element?: EventTarget | null;
  private timer?: ReturnType<typeof setTimeout>;

  begin(element: EventTarget | null, ms = unawareMs): void {
    clearTimeout(this.timer);
    this.element = element;
    this.timer = setTimeout(() => this.end(), ms);
  }

  end(): void {
    clearTimeout(this.timer);
    this.element = undefined;
  }
}

const typing = new Moment();
const offer = new Moment();
/** Until the user leaves the text, even when its field has gone: a text may go on after any pause. */
let isInText = false;
/** The cursor in it announces a text. */
let emptyArea: Element | undefined;
/** Stands in for it while the user may not have seen yet that it has gone. */
const goneArea = new EventTarget();

function followFocus({ target }: FocusEvent): void {
  endText();
  if (!(target instanceof HTMLElement) || !isTextField(target)) return;
  isInText = Boolean((target as HTMLInputElement).value ?? target.textContent);
  // Where the application itself puts the cursor, it announces nothing.
  if (!isInText && !target.matches('input, [data-takes-focus]')) emptyArea = target;
}

/** In a list, letters choose. */
const isInList = (target: EventTarget | null) => target instanceof Element && target.closest(lists) !== null;

/** A key that nothing takes counts too: the field in which the text began may have just gone. */
const isWriting = ({ key, target, ctrlKey, metaKey }: KeyboardEvent) =>
  key.length === 1
    ? !ctrlKey && !metaKey && !isInList(target)
    : isTextField(target) && /^(Enter|Backspace|Process)$/.test(key);

const isPressing = ({ key, target }: KeyboardEvent) =>
  (key === 'Enter' || key === ' ') && target instanceof Element && target.matches(pressable) && !isTextField(target);

function followTyping(event: KeyboardEvent): void {
  const { key, target } = event;
  const isPress = isPressing(event);
  // Meant for what had the focus before, or part of a text.
  if (isPress && (target === offer.element || target === typing.element)) {
    event.preventDefault();
    event.stopImmediatePropagation();
  } else if (isPress || key === 'Tab') typing.end();
  else if (isWriting(event)) {
    // A blank scrolls, and Alt makes it a shortcut.
    if (typing.element === goneArea && target === document.body && key !== ' ' && !event.altKey) isInText = true;
    typing.begin(target);
  }
  // In a field of one line, Enter ends the text.
  if (key === 'Enter' && target instanceof HTMLInputElement) isInText = false;
}

addEventListener('keydown', followTyping, true);
addEventListener('input', ({ target }) => (isInText = isTextField(target)), true);
addEventListener('focusin', followFocus, true);
addEventListener(
  'click',
  () => {
    typing.end();
    // Not `true`: Enter also clicks the button of a form.
    if (!isTextField(document.activeElement)) endText();
  },
  true,
);

/** Where a text can't go on, as after the end of the session in which it was written. */
export function endText(): void {
  isInText = false;
  emptyArea = undefined;
}

/**
 * Focuses what appeared by itself, unless the user is typing or choosing: a text must not go on where it isn't meant.
 * Enter and Space press it only a second later. As a `ref`, it serves what takes the focus when first shown.
 */
export function offerFocus(element: HTMLElement | null | undefined): void {
  const current = document.activeElement;
  if (emptyArea?.isConnected === false) {
    emptyArea = undefined;
    typing.begin(goneArea, aboutToWriteMs);
  }
  if (!element || element === current || isInText || isTextField(current) || current?.closest(workplaces)) return;
  if (!typing.element) {
    element.focus();
    offer.begin(element);
  }
  // A button at which somebody types may have just got another meaning.
  else if (current instanceof HTMLElement && current === typing.element) current.blur();
}
