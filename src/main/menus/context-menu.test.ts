import { expect, test, vi } from 'vitest';
import { getContextMenuOptions } from './context-menu';

vi.mock('#shell', () => import('../testing/fake-shell'));

const editFlags = { canUndo: true, canRedo: false, canCut: false, canCopy: true, canPaste: false, canSelectAll: true };
const editList = ['Undo', '(Redo)', '-', '(Cut)', 'Copy', '(Paste)', '-', 'Select All'];

test.each([
  ['a field', true, 'word', [], editList],
  ['a misspelled word', true, '', ['help', 'hello'], ['help', 'hello', '-', ...editList]],
  ['selected text', false, ' word ', ['help'], ['Copy']],
  ['selected blanks', false, ' \n', [], []],
])('the context menu of %s', (_place, isEditable, selectionText, corrections, expected) => {
  const items = getContextMenuOptions(
    { isEditable, selectionText, editFlags, misspelledWord: '', dictionarySuggestions: [] },
    { edit: vi.fn(), replaceMisspelling: vi.fn() },
    corrections,
  );
  expect(items.map(({ label = '-', enabled = true }) => (enabled ? label : `(${label})`))).toEqual(expected);
});
