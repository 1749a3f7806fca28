/*
 * Checks where the focus goes when the focused element is removed, moved or merely left. Each test
 * builds a small page with show, which installs keepLostFocus on a fresh root, and then imitates
 * the browser's order of blur and removal. The focus is moved in a timer, so the tests poll or
 * wait before they look.
 */
import { afterEach, expect, it } from 'vitest';
import { keepLostFocus } from './lost-focus';

// The listener sits on the root inside the body, so it goes along with the markup.
afterEach(() => document.body.replaceChildren());

function show(html: string): void {
  const root = document.body.appendChild(document.createElement('div'));
  root.innerHTML = html;
  keepLostFocus(root);
}

const find = (selector: string) => document.querySelector<HTMLElement>(selector) as HTMLElement;

/** As a browser does it, which blurs an element just before it goes. */
function lose(focused: string, removed = focused): void {
  find(focused).focus();
  find(focused).blur();
  find(removed).remove();
}

const call =
  '<div id="calls"><div id="call" role="group"><button id="answer"></button><button id="end"></button></div></div>';

// With "#end" the whole call goes. No region is left around it, as "#calls" is none, so the focus
// falls back to main.
it.each([
  ['of a call', '#answer', '#answer', 'call'],
  ['with its call', '#end', '#call', 'page'],
  ['with its row', '#join', '#row', 'list'],
])('a button that leaves %s hands the focus to what is left around it', async (_, focused, removed, heir) => {
  show(
    `${call}<main id="page"><section id="list"><ul><li id="row"><button id="join"></button></li></ul></section></main>`,
  );
  lose(focused, removed);
  await expect.poll(() => document.activeElement?.id).toBe(heir);
  // One of the two buttons is still there in each case. Focusing it blurs the region, which must
  // then give up its temporary tabindex.
  find('#join, #answer').focus();
  expect(find(`#${heir}`).hasAttribute('tabindex')).toBe(false);
});

it('an element that only moves keeps the focus, and one that the user leaves does not', async () => {
  show('<main><ul><li><a href="#" id="old"></a></li><li id="chat"><a href="#" id="link"></a></li></ul></main>');
  find('#link').focus();
  find('#link').blur();
  // Prepending an attached element removes and reinserts it, so the observer records a removal
  // although the link is connected again.
  find('ul').prepend(find('#chat'));
  await expect.poll(() => document.activeElement?.id).toBe('link');

  find('#link').blur();
  // Long enough for the timer in keepLostFocus to have run; an unchanged focus cannot be polled
  // for.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(document.activeElement).toBe(document.body);
});

it('leaves the focus to a page that chooses its own place, and to one that minds it', async () => {
  show(
    '<main><button id="old"></button><input></main><div data-minds-focus><div role="group"><button id="foreign"></button></div></div>',
  );
  lose('#old');
  // Comes before the timer runs, which then finds the focus taken and leaves it.
  find('input').focus();
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(document.activeElement).toBe(find('input'));

  // The group around this button would be a region, but data-minds-focus further out ends the
  // handling early.
  lose('#foreign');
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(document.activeElement).toBe(document.body);
});
