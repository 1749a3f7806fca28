import { findChildren } from '@tiptap/core';
import type { Node } from '@tiptap/pm/model';
import { Plugin, TextSelection, type Transaction } from '@tiptap/pm/state';
import type { EditorView } from '@tiptap/pm/view';
import { isCell } from './tables';

const hasLine = (cell: Node) => findChildren(cell, ({ isTextblock }) => isTextblock).length > 0;

/**
 * A cell without a line takes no caret, so a click puts one there. Newsletters are spaced with such cells,
 * so it goes again when the caret leaves it unwritten. Neither is a step to undo.
 */
export function openEmptyCells(): Plugin {
  let opened: Node | undefined;

  function dispatch(view: EditorView, tr: Transaction): void {
    // As soon as something is written, it is another node.
    for (const { node, pos } of findChildren(tr.doc, (node) => node === opened)) tr.delete(pos, pos + node.nodeSize);
    if (tr.docChanged) view.dispatch(tr.setMeta('addToHistory', false));
    opened = undefined;
  }

  // Not before the button is up: what lies under the pointer may move.
  function closeLeft(view: EditorView): void {
    if (opened && view.state.selection.$anchor.parent !== opened) dispatch(view, view.state.tr);
  }

  return new Plugin({
    props: {
      handleClickOn(view, _position, cell, start, { shiftKey: isMarking }) {
        if (!view.editable || isMarking || !isCell(cell) || hasLine(cell)) return false;
        const line = cell.type.schema.node('paragraph');
        const tr = view.state.tr.insert(start + 1, line);
        dispatch(view, tr.setSelection(TextSelection.create(tr.doc, start + 2)));
        opened = line;
        return true;
      },
      handleDOMEvents: { click: closeLeft, keyup: closeLeft },
    },
  });
}
