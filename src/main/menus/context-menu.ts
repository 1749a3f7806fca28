import type { ContextMenuRequest, EditCommand, MenuItem, Page } from '#shell';
import { editItem, editList, separator } from './edit-menu';

const enablingFlags: Record<EditCommand, keyof ContextMenuRequest['editFlags']> = {
  undo: 'canUndo',
  redo: 'canRedo',
  cut: 'canCut',
  copy: 'canCopy',
  paste: 'canPaste',
  selectAll: 'canSelectAll',
};

/** Empty when no menu should show. The items have no roles: they act on this page, over whichever window they show. */
export function getContextMenuOptions(
  { isEditable, selectionText, editFlags }: ContextMenuRequest,
  page: Pick<Page, 'edit' | 'replaceMisspelling'>,
  misspellingCorrections: readonly string[] = [],
): MenuItem[] {
  const item = (command: EditCommand): MenuItem => ({
    ...editItem(command),
    enabled: editFlags[enablingFlags[command]],
    action: () => page.edit(command),
  });
  if (!isEditable) return selectionText.trim() ? [item('copy')] : [];

  const corrections = misspellingCorrections.map((label) => ({ label, action: () => page.replaceMisspelling(label) }));
  return corrections.length > 0 ? [...corrections, separator, ...editList(item)] : editList(item);
}
