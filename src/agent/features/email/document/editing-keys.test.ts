/*
 * Tests what Backspace, Delete and Enter do in an editor with the e-mail schema. A letter is HTML
 * with a caret mark; `open` parses it, sets the caret, and returns functions to press a key and to
 * read the letter back with the mark in it. Parsing and writing are those of `body-markup`, so the
 * expected HTML is in their form: bare text in a block comes back in a `p`, and `b` as `strong`.
 */
import { Editor, getSchema } from '@tiptap/core';
import { closeHistory, undo } from '@tiptap/pm/history';
import { expect, onTestFinished, test } from 'vitest';
import { parseBody, writeBody } from './body-markup';
import { emailSchemaMembers } from './schema';

const keyCodes = { Backspace: 8, Enter: 13, Delete: 46 };
type Key = keyof typeof keyCodes;

/** In the letter, `|` is the caret. */
function open(letter: string) {
  // Goes over as JSON, since nodes belong to the schema that made them and the editor builds its
  // own.
  const content = parseBody(getSchema(emailSchemaMembers), letter).toJSON();
  const editor = new Editor({ extensions: emailSchemaMembers, content });
  onTestFinished(() => editor.destroy());
  editor.state.doc.descendants(({ text = '' }, position) => {
    // Without a mark, `indexOf` gives -1 and `from` lies before the node, so the node is skipped.
    // In `a|` at position 3, `from` is 4.
    const from = position + text.indexOf('|');
    if (from >= position)
      editor
        .chain()
        .deleteRange({ from, to: from + 1 })
        .setTextSelection(from)
        .run();
  });
  return {
    editor,
    // The mark goes into a transaction that is never dispatched, so reading leaves the editor as
    // it was. Styles and indents are dropped, to compare the structure alone.
    letter: () => writeBody(editor.state.tr.insertText('|').doc).replace(/ (style|data-indent)="[^"]*"/g, ''),
    // Without its code, the toolkit takes no notice of a key.
    press: (key: Key) =>
      editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', { key, keyCode: keyCodes[key], cancelable: true })),
  };
}

test.each<Key>(['Backspace', 'Delete'])(
  '%s takes one letter at most, wherever a coloured word begins or ends',
  (key) => {
    const letter = '<p>Your parcel <span>NUMBER</span> left <font color="red"><b>our</b> <span>house</span></font></p>';
    const { editor, press } = open(letter);
    const { state } = editor;
    // From 1, the start of the only paragraph, to its end, one before the size of the content.
    // This includes the places just inside and outside each inline element.
    for (let caret = 1; caret < state.doc.content.size; caret++) {
      // Each caret starts from the same letter, or the deletions would add up.
      editor.view.updateState(state);
      editor.commands.setTextSelection(caret);
      press(key);
      // One less is the limit; nothing at all may go too, as with Backspace at the start.
      expect(editor.getText().length, `at ${caret}`).toBeGreaterThanOrEqual(state.doc.textContent.length - 1);
    }
  },
);

// Key, letter before, letter after. Blocks left with nothing in them go with the line that is
// taken out of them: in the second case the quote held only `b`, so it disappears, while in the
// first it stays for the sake of its other blocks. Where the letter is the same before and after,
// as with Delete in front of a table, the key must change nothing.
test.each<[Key, string, string]>([
  [
    'Backspace',
    '<div>a</div><blockquote><div></div><div><b>|b</b></div><p>c</p></blockquote>',
    '<div><p>a|<strong>b</strong></p></div><blockquote><div></div><p>c</p></blockquote>',
  ],
  ['Delete', '<p>a|</p><blockquote><div><span>b</span></div></blockquote>', '<p>a|<span>b</span></p>'],
  ['Backspace', '<div><p></p></div><blockquote>|a</blockquote>', '<blockquote><p>|a</p></blockquote>'],
  ['Delete', '<div><p>|</p></div><blockquote>a</blockquote>', '<blockquote><p>|a</p></blockquote>'],
  ['Backspace', '<p>a<span><img></span>|</p>', '<p>a<span>|</span></p>'],
  ['Backspace', '<div><hr></div><p>|a</p>', '<p>|a</p>'],
  [
    'Delete',
    '<p>a|</p><div><table><tbody><tr><td><p>b</p></td></tr></tbody></table></div>',
    '<p>a|</p><div><table><tbody><tr><td><p>b</p></td></tr></tbody></table></div>',
  ],
  ['Backspace', '<ul><li>a</li></ul><p>|b</p>', '<ul><li><p>a</p></li><li><p>|b</p></li></ul>'],
  [
    'Backspace',
    '<div><div><ul><li>a</li></ul></div></div><p>|b</p>',
    '<div><div><ul><li><p>a</p></li><li><p>|b</p></li></ul></div></div>',
  ],
  [
    'Backspace',
    '<ul><li>a<ul><li>b</li></ul></li></ul><div><p>|</p></div><p>c</p>',
    '<ul><li><p>a</p><ul><li><p>b|</p></li></ul></li></ul><p>c</p>',
  ],
  ['Backspace', '<ul><li>a</li></ul><p>|</p><ul><li>b</li></ul>', '<ul><li><p>a|</p></li><li><p>b</p></li></ul>'],
  ['Delete', '<div><p>a|</p></div><div><ul><li>b</li></ul></div>', '<div><p>a|</p><p>b</p></div>'],
  ['Delete', '<ul><li>a</li><li>|</li><li>b</li></ul>', '<ul><li><p>a</p></li><li><p>|b</p></li></ul>'],
  ['Delete', '<blockquote>a</blockquote><p>|</p>', '<blockquote><p>a</p></blockquote><p>|</p>'],
  [
    'Enter',
    '<blockquote><div>|</div><div>a</div></blockquote>',
    '<blockquote><div><p></p><p>|</p></div><div><p>a</p></div></blockquote>',
  ],
  [
    'Enter',
    '<blockquote><div><p>a</p><p>|</p></div></blockquote><p>b</p>',
    '<blockquote><div><p>a</p></div></blockquote><p>|</p><p>b</p>',
  ],
  ['Enter', '<div><div><p>a</p><p>|</p></div></div>', '<div><div><p>a</p><p></p></div></div><p>|</p>'],
  [
    'Enter',
    '<div><table><tbody><tr><td>|</td></tr></tbody></table></div>',
    '<div><table><tbody><tr><td><p></p><p>|</p></td></tr></tbody></table></div>',
  ],
  ['Enter', '<ul><li><span>a|</span></li></ul>', '<ul><li><p><span>a</span></p></li><li><p>|</p></li></ul>'],
  ['Enter', '<ul><li>a</li><li>|</li></ul>', '<ul><li><p>a</p></li></ul><p>|</p>'],
])('%s in %s leaves %s, and is taken back in one step', (key, before, after) => {
  const { editor, press, letter } = open(before);
  const { doc } = editor.state;
  // Ends the undo step in which `open` took out the caret mark. Otherwise the key could join that
  // step, and one undo would bring the mark back as well.
  editor.view.dispatch(closeHistory(editor.state.tr));
  press(key);
  expect(letter()).toBe(after);
  // If the key changed nothing, an undo would take back the work of `open` instead.
  if (!editor.state.doc.eq(doc)) undo(editor.state, editor.view.dispatch);
  expect(editor.state.doc.eq(doc)).toBe(true);
});

test('an empty line below one with the sender’s own style has its height for the customer too', () => {
  const { editor, press } = open('<blockquote><p style="margin: 0cm"><span>a|</span></p><p>b</p></blockquote>');
  press('Enter');
  press('Enter');
  // The three are the line with `a` and the two opened below it; `b` has no such style.
  expect(writeBody(editor.state.doc).match(/min-height: 1em; margin: 0cm/g)).toHaveLength(3);
  // One undo takes back both presses, and the quote has its two paragraphs again.
  undo(editor.state, editor.view.dispatch);
  expect(editor.state.doc.childCount).toBe(1);
  expect(editor.state.doc.firstChild?.childCount).toBe(2);
});

test('what is switched to bold stays so on the line below, whatever the sender’s style', () => {
  const { editor, press, letter } = open('<p style="margin: 0cm">a|</p>');
  // With nothing selected, this only sets a stored mark, which a change to the document clears.
  // Enter changes the line's style first, so the mark has to be carried over that step to reach
  // the next line.
  editor.commands.toggleMark('bold');
  press('Enter');
  expect(letter()).toBe('<p>a</p><p><strong>|</strong></p>');
});
