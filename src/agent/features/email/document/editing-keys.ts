import { Extension, findParentNode } from '@tiptap/core';
import { Selection } from '@tiptap/pm/state';
import { canSplit } from '@tiptap/pm/transform';
import { besideCaret, isCell } from './tables';

/** What the keys do in the sender's elements. */
export const EditingKeys = Extension.create({
  name: 'editingKeys',

  addKeyboardShortcuts() {
    // The toolkit would join or lift what stands there, take a table apart, and hide a line in the rule above it.
    const stopAtTable = (side: -1 | 1) => () => {
      const { selection } = this.editor.state;
      const beside = selection.empty && besideCaret(selection.$from, side);
      if (!beside) return false;
      const { node, from } = beside;
      if (node.attrs.tagName === 'hr') return this.editor.commands.deleteRange({ from, to: from + node.nodeSize });
      // A list can be taken back, as anywhere.
      const isListed = side < 0 && selection.$from.node(-1).type.name === 'listItem';
      const isAtTable = isCell(node) || node.attrs.tagName === 'table';
      return isAtTable && (!isListed || this.editor.commands.liftListItem('listItem'));
    };
    return {
      Backspace: stopAtTable(-1),
      'Mod-Backspace': stopAtTable(-1),
      'Shift-Backspace': stopAtTable(-1),
      Delete: stopAtTable(1),
      'Mod-Delete': stopAtTable(1),
      // Where a table ends the text, there is no line below it to go to.
      ArrowDown: () => {
        const { state, view } = this.editor;
        const { empty, head } = state.selection;
        const isLast = empty && head >= Selection.atEnd(state.doc).$head.start() && view.endOfTextblock('down');
        if (!isLast || !findParentNode(isCell)(state.selection)) return false;
        const below = this.editor.chain().insertContentAt(state.doc.content.size, { type: 'paragraph' });
        return below.scrollIntoView().run();
      },
      // The toolkit splits only where the text lies directly in its paragraph, not in a signature's `span`.
      // And it lifts an empty line out of its cell.
      Enter: () =>
        this.editor.commands.command(({ tr, commands }) => {
          const { parent, depth } = tr.selection.$from;
          const isEmptyInCell = parent.childCount === 0 && isCell(tr.selection.$from.node(depth - 1));
          if (!parent.isInline) return isEmptyInCell && commands.splitBlock();
          const { $from } = tr.deleteSelection().selection;
          let levels = 1;
          while ($from.node($from.depth - levels + 1).isInline) levels++;
          if ($from.node($from.depth - levels).type.name === 'listItem') levels++;
          if (canSplit(tr.doc, $from.pos, levels)) tr.split($from.pos, levels).scrollIntoView();
          return true;
        }),
    };
  },
});
