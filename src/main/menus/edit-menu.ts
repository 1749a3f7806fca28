import type { EditCommand, MenuItem } from '#shell';
import { type TranslationKey, translationService } from '../translation/translation-service';

const editItems: Record<EditCommand, { labelKey: TranslationKey; accelerator: string }> = {
  undo: { labelKey: 'UNDO', accelerator: 'CmdOrCtrl+Z' },
  redo: { labelKey: 'REDO', accelerator: 'CmdOrCtrl+Shift+Z' },
  cut: { labelKey: 'CUT', accelerator: 'CmdOrCtrl+X' },
  copy: { labelKey: 'COPY', accelerator: 'CmdOrCtrl+C' },
  paste: { labelKey: 'PASTE', accelerator: 'CmdOrCtrl+V' },
  selectAll: { labelKey: 'SELECT_ALL', accelerator: 'CmdOrCtrl+A' },
};

export const separator: MenuItem = { type: 'separator' };

/** Label and accelerator, in the language of the moment. */
export function editItem(command: EditCommand): MenuItem {
  const { labelKey, accelerator } = editItems[command];
  return { label: translationService.translate(labelKey), accelerator };
}

export function editList(item: (command: EditCommand) => MenuItem): MenuItem[] {
  return [
    item('undo'),
    item('redo'),
    separator,
    item('cut'),
    item('copy'),
    item('paste'),
    separator,
    item('selectAll'),
  ];
}

/** The Edit menu. Its items act wherever the focus is. */
export function getInputMenuTemplate(): MenuItem[] {
  return editList((role) => ({ ...editItem(role), role }));
}
