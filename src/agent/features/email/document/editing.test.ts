/*
 * Drives a real editor through DOM events and compares what is shown, copied or stored with the
 * expected markup or text. `open` parses HTML into an editor and returns helpers that share that
 * one instance, so selection and undo history carry over from one helper call to the next. A
 * typical test takes `stored()` as its baseline, marks text or clicks, sends keys, and checks that
 * undoing or toggling back restores the baseline exactly. Keys and clicks go through the view's
 * own handlers, so the plugins of the schema take part.
 */
import { Editor, findChildren, getSchema } from '@tiptap/core';
import { expect, onTestFinished, test, vi } from 'vitest';
import { parseBody, writeBody } from './body-markup';
import './indent';
import { emailSchemaMembers } from './schema';

function open(html: string) {
  const editor = new Editor({
    element: document.body,
    extensions: emailSchemaMembers,
    content: parseBody(getSchema(emailSchemaMembers), html).toJSON(),
    // There is no layout here.
    editorProps: { handleScrollToSelection: () => true },
  });
  // The editors share `document.body`, so one that stayed would leave its elements there for the
  // next test.
  onTestFinished(() => editor.destroy());
  const { view } = editor;
  const shown = view.dom;
  const press = (key: string, keyCode: number, held = {}) =>
    shown.dispatchEvent(new KeyboardEvent('keydown', { key, keyCode, ...held }));
  return {
    editor,
    stored: () => writeBody(editor.state.doc),
    texts: (selector: string) => Array.from(shown.querySelectorAll(selector), (element) => element.textContent),
    /** What lies between the two words, and the second. */
    mark(first: string, second: string) {
      // A text node's position is that of its first letter, so adding the index and the word's
      // length gives the word's end. In `<p>My own text</p>` the text starts at 1, and "My" ends
      // at 1 + 0 + 2 = 3. The same word given twice yields a bare caret behind it.
      const [from, to] = [first, second].map((word) => {
        const [found] = findChildren(editor.state.doc, ({ text }) => text?.includes(word) ?? false);
        return found && found.pos + (found.node.text ?? '').indexOf(word) + word.length;
      });
      editor.commands.setTextSelection({ from: from ?? 0, to: to ?? 0 });
    },
    type(letters: string) {
      for (const letter of letters) {
        // While the marked text spans two parents, ProseMirror handles the letter itself and
        // cancels the event. The letters after it find a plain caret, nothing cancels them, and
        // they are inserted here.
        const pressed = new KeyboardEvent('keypress', { charCode: letter.charCodeAt(0), cancelable: true });
        // Else the browser types.
        if (shown.dispatchEvent(pressed)) view.dispatch(editor.state.tr.insertText(letter));
      }
    },
    press,
    undo: () => press('z', 90, { ctrlKey: true }),
    click(selector: string) {
      const element = shown.querySelector(selector) as Element;
      const pos = view.posAtDOM(element, 0);
      // ProseMirror looks up the clicked node by coordinates. `pos` is just inside the element, so
      // `pos - 1` is right before it, which is how `inside` names a node.
      vi.spyOn(view, 'posAtCoords').mockReturnValue({ pos, inside: pos - 1, affinity: 0 });
      // The order counts: the empty cell gets its line when the button goes up, and the click that
      // follows closes a line the caret has left.
      for (const type of ['mousedown', 'mouseup', 'click'])
        element.dispatchEvent(new MouseEvent(type, { bubbles: true }));
    },
  };
}

test.each(['<td></td>', '<th></th>', '<td><div></div></td>'])(
  'a click opens the empty %s, and leaving it closes it',
  (cell) => {
    const { editor, click, stored, texts, undo } = open(`<table><tr><td>Seats</td>${cell}<td>12</td></tr></table>`);
    const before = stored();
    click('tr > :nth-child(2)');
    click('td');
    expect(stored()).toBe(before);

    click('tr > :nth-child(2)');
    editor.view.dispatch(editor.state.tr.insertText('YES'));
    click('td');
    expect(texts('td, th')).toEqual(['Seats', 'YES', '12']);
    undo();
    expect(texts('td, th')).toEqual(['Seats', '', '12']);
    // Opening the line was no step in the history, so undoing the letters doesn't remove it, and
    // this markup can differ from `before`. A second undo must find nothing more to take back.
    const undone = stored();
    undo();
    expect(stored()).toBe(undone);
  },
);

// A cell without a line still counts in its row, so the header becomes an empty part, a tab and
// "Seats". A row in which nothing has a line is dropped, so the spacer above "News" leaves no
// empty line.
test.each([
  [
    'an address',
    '<div>Ann Lee<div>12 Mill  Lane</div><div><div>Leeds</div></div></div>',
    'Ann Lee\n12 Mill Lane\nLeeds',
  ],
  [
    'an address with breaks',
    '<p>Ann Lee<br>Leeds<br></p><blockquote><p>Hi,</p><p><br></p><p>Bye</p></blockquote>',
    'Ann Lee\nLeeds\nHi,\n\nBye',
  ],
  [
    'a list',
    '<p>Ship:</p><ul><li>12 phones</li><li>Cables<ol><li>red</li></ol></li></ul>',
    'Ship:\n12 phones\nCables\nred',
  ],
  [
    'a table',
    '<table><tr><th></th><th>Seats</th></tr><tr><td>Phone</td><td>12</td></tr></table><hr><p>Bye</p>',
    '\tSeats\nPhone\t12\nBye',
  ],
  [
    'a newsletter',
    '<table><tr><td height="20"></td></tr><tr><td><table><tr><td><h1>News</h1><p>Today</p></td></tr></table></td></tr></table>',
    'News\nToday',
  ],
  [
    'a newsletter with a hidden summary',
    '<div style="display:none">Sale</div><p style="display:none">Sale</p><p><span style="DISPLAY: none">Sale</span>News</p>',
    'News',
  ],
])('%s reaches a plain-text program as it is shown', (_letter, html, text) => {
  const { editor } = open(html);
  editor.commands.selectAll();
  // The text is built from the selection in the editor's state, not from the slice that is passed,
  // so `selectAll` has to come first.
  expect(editor.view.serializeForClipboard(editor.state.selection.content()).text).toBe(text);
});

/**
 * Closing tags don't match, as a slash follows their bracket. `<p style="x">a</p>` becomes
 * `<p>a</p>`, which leaves the nesting to compare.
 */
const withoutAttributes = (html: string) => html.replace(/<(\w+)[^>]*>/g, '<$1>');

test.each([
  [
    '<p>My own text</p><blockquote><p><span>Seats:12</span></p></blockquote>',
    '<p>MyYes</p><blockquote><p><span>12</span></p></blockquote>',
  ],
  ['<p><font>My own text</font> Seats:12</p>', '<p><font>MyYes</font>12</p>'],
  ['<p>My own text <font>Seats:12</font></p>', '<p>MyYes<font>12</font></p>'],
  ['<p><b>My</b></p><p>Seats:12</p>', '<p><strong>MyYes</strong>12</p>'],
])('in %s the letters typed over marked text stay together', (html, written) => {
  const { mark, type, stored, undo } = open(html);
  const before = stored();
  mark('My', 'Seats:');
  type('Yes');
  expect(withoutAttributes(stored())).toBe(written);
  // The history groups adjacent changes made in quick succession, so one undo returns the three
  // letters and the text they replaced.
  undo();
  expect(stored()).toBe(before);
});

/**
 * Spelled with `tbody` and `p` as it is stored, because the expected results are built from it
 * too.
 */
const signature = '<table><tbody><tr><td><p>Logo</p></td><td><p>My name</p></td></tr></tbody></table>';

test.each([
  [
    'a signature into the quote',
    `${signature}<blockquote><p>Seats:12</p><p>Bye</p></blockquote>`,
    `${signature}<blockquote><p>12</p><p>Bye</p></blockquote>`,
  ],
  [
    'a line into a table',
    '<div><p>My name</p></div><table><tbody><tr><td><p>Seats:12</p></td><td><p>Bye</p></td></tr></tbody></table>',
    '<div><p>My name</p></div><table><tbody><tr><td><p>12</p></td><td><p>Bye</p></td></tr></tbody></table>',
  ],
])('text that is marked from %s can go, and nothing else moves', (_place, html, rest) => {
  const { mark, press, type, stored, undo } = open(html);
  const before = stored();
  for (const [typed, replace] of [
    ['', () => press('Backspace', 8)],
    ['', () => press('Delete', 46)],
    ['Yes', () => type('Yes')],
  ] as const) {
    mark('My', 'Seats:');
    replace();
    // What is marked in the first part is " name", so putting the typed letters in its place gives
    // the expected "My" or "MyYes".
    expect(withoutAttributes(stored())).toBe(rest.replace(' name', typed));
    undo();
    expect(stored()).toBe(before);
  }
});

test('a coloured line in a cell becomes a list there, and a line again', () => {
  const { mark, press, stored, texts } = open('<table><tr><td><p>My <span>own line</span></p></td></tr></table>');
  const before = stored();
  const list = () => press('B', 66, { ctrlKey: true, shiftKey: true });
  // Both ends are the same word, so this sets a caret; the shortcut has to take the whole line,
  // with its span, into the list.
  mark('own', 'own');
  list();
  expect(texts('td li')).toEqual(['My own line']);
  list();
  expect(stored()).toBe(before);
});

test('a table that is the whole e-mail stays whole in a list', () => {
  const { editor, press, stored, texts } = open(signature);
  const before = stored();
  editor.commands.selectAll();
  press('B', 66, { ctrlKey: true, shiftKey: true });
  expect(texts('li > table td')).toEqual(['Logo', 'My name']);
  press('z', 90, { ctrlKey: true });
  expect(stored()).toBe(before);
});
