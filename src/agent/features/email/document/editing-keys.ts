import { Extension, findParentNode } from '@tiptap/core';
import type { ResolvedPos } from '@tiptap/pm/model';
import { Selection } from '@tiptap/pm/state';
import { canSplit } from '@tiptap/pm/transform';
import { besideCaret, isCell } from './tables';

/** Out of or into inline elements, whose edges the toolkit takes for those of the line, to what the key deletes. */
function besideLetter(place: ResolvedPos, side: -1 | 1): number {
  const beside = side < 0 ? place.nodeBefore : place.nodeAfter;
  const isAtEdge = beside ? beside.type.name === 'CustomInlineNodeInlineContent' : place.parent.isInline;
  return isAtEdge ? besideLetter(place.doc.resolve(place.pos + side), side) : place.pos;
}

/** What the keys do in the sender's elements. */
export const EditingKeys = Extension.create({
  name: 'editingKeys',

  addKeyboardShortcuts() {
    const moveToLetter = (side: -1 | 1) => {
      const { empty, $from } = this.editor.state.selection;
      const place = besideLetter($from, side);
      if (empty && place !== $from.pos) this.editor.commands.setTextSelection(place);
    };
    // The toolkit would join or lift what stands there, take a table apart, and hide a line in the rule above it.
    const stopAtTable = (side: -1 | 1) => () => {
      moveToLetter(side);
      const { selection } = this.editor.state;
      const { $from, empty } = selection;
      // Inside an inline element, the toolkit would only select a picture.
      const object = side < 0 ? $from.nodeBefore : $from.nodeAfter;
      if (empty && object?.isInline && !object.isText) {
        const from = side < 0 ? $from.pos - object.nodeSize : $from.pos;
        return this.editor.commands.deleteRange({ from, to: from + object.nodeSize });
      }
      const beside = empty && besideCaret($from, side);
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
