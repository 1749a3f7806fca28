import { Editor, getSchema } from '@tiptap/core';
import { expect, onTestFinished, test } from 'vitest';
import { parseBody } from './body-markup';
import { emailSchemaMembers } from './schema';

const keyCodes = { Backspace: 8, Enter: 13, Delete: 46 };
type Key = keyof typeof keyCodes;

function open(letter: string) {
  const content = parseBody(getSchema(emailSchemaMembers), letter).toJSON();
  const editor = new Editor({ extensions: emailSchemaMembers, content });
  onTestFinished(() => editor.destroy());
  return {
    editor,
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
    for (let caret = 1; caret < state.doc.content.size; caret++) {
      editor.view.updateState(state);
      editor.commands.setTextSelection(caret);
      press(key);
      expect(editor.getText().length, `at ${caret}`).toBeGreaterThanOrEqual(state.doc.textContent.length - 1);
    }
  },
);
