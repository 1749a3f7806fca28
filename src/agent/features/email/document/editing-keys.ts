import { type CommandProps, Extension, findParentNode, type SingleCommands } from '@tiptap/core';
import { joinBackward, joinForward } from '@tiptap/pm/commands';
import type { Node, ResolvedPos } from '@tiptap/pm/model';
import { Selection, type Transaction } from '@tiptap/pm/state';
import { canSplit } from '@tiptap/pm/transform';
import { besideCaret, isCell } from './tables';

/** Out of or into inline elements, whose edges the toolkit takes for those of the line, to what the key deletes. */
function besideLetter(place: ResolvedPos, side: -1 | 1): number {
  const beside = side < 0 ? place.nodeBefore : place.nodeAfter;
  const isAtEdge = beside ? beside.type.name === 'CustomInlineNodeInlineContent' : place.parent.isInline;
  return isAtEdge ? besideLetter(place.doc.resolve(place.pos + side), side) : place.pos;
}

/** With the blocks that hold nothing else. */
function removeNode(tr: Transaction, position: number): Transaction {
  let place = tr.doc.resolve(position);
  while (place.depth > 0 && place.parent.childCount === 1 && !place.parent.inlineContent)
    place = tr.doc.resolve(place.before());
  return tr.delete(place.pos, place.pos + (place.nodeAfter?.nodeSize ?? 0)).scrollIntoView();
}

/** Another empty line, but out of the heading or quote that this one ends, and out of all that ends with the e-mail. */
function openLine(tr: Transaction, commands: SingleCommands): boolean {
  const { $from } = tr.selection;
  const isLastIn = (depth: number) => $from.indexAfter(depth) === $from.node(depth).childCount;
  const isDiv = ({ attrs }: Node) => attrs.tagName && !['blockquote', 'td', 'th'].includes(attrs.tagName);
  let depth = $from.depth - 1;
  while (isDiv($from.node(depth)) && isLastIn(depth)) depth--;
  const around = $from.node(depth);
  if (around.type.name === 'listItem') return false;
  const leadsOut = isLastIn(depth) && !isCell(around);
  if (!leadsOut || depth === 0) commands.splitBlock();
  const range = leadsOut && tr.selection.$from.blockRange();
  if (range && range.depth > 0) tr.lift(range, Math.max(0, depth - 1)).scrollIntoView();
  return true;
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
    // A line with the sender's own style has no height while it is empty, and the customer would not see it.
    const giveHeight = () => {
      const { state, view } = this.editor;
      const line = findParentNode(({ type }) => type.name === 'paragraph')(state.selection);
      const style = line?.node.attrs.style ?? '';
      if (!line || style.includes('min-height')) return;
      const tr = state.tr.setNodeAttribute(line.pos, 'style', `min-height: 1em; ${style}`);
      view.dispatch(tr.setStoredMarks(state.storedMarks).setMeta('addToHistory', false));
    };
    // The toolkit would take a table apart, hide a line in the rule above it, and join only lines that lie side by side:
    // in a quote, each press would first take away one of the blocks around them, and that shows nothing.
    const deleteTo = (side: -1 | 1) => () => {
      moveToLetter(side);
      const { commands, state } = this.editor;
      const caret = state.selection.$from;
      const beside = state.selection.empty && besideCaret(caret, side);
      // In an empty last line, the toolkit would take that, and go up into the table or the quote above it.
      if (!beside) return side > 0 && state.selection.empty && caret.parent.childCount === 0;
      const { node, from, itemsLeft } = beside;
      // A list can be taken back, as anywhere.
      if (isCell(node) || node.attrs.tagName === 'table')
        return side > 0 || !itemsLeft || commands.liftListItem('listItem');
      if (node.isInline || node.attrs.tagName === 'hr' || (node.childCount === 0 && !itemsLeft))
        return commands.command(({ tr }) => !!removeNode(tr, from));
      // An empty line below a list goes, as it does below any other line.
      if (side < 0 && !itemsLeft && !node.isTextblock && caret.parent.childCount === 0)
        return commands.command(({ tr }) => {
          const end = from + node.nodeSize;
          if (removeNode(tr, caret.before()).doc.resolve(end).nodeAfter?.type === node.type) tr.join(end);
          return !!tr.setSelection(Selection.near(tr.doc.resolve(end), -1));
        });
      if (itemsLeft || !node.isTextblock) {
        // What the toolkit does at a list comes after these presses.
        const join = side < 0 ? joinBackward : joinForward;
        for (let blocks = 0; blocks < 9; blocks++)
          join(this.editor.state, (tr) => {
            const next = besideCaret(tr.selection.$from, side);
            if (next?.node === node && next.itemsLeft === itemsLeft) this.editor.view.dispatch(tr);
          });
        return false;
      }
      const [end, lower] = side < 0 ? [from + node.nodeSize - 1, caret.before()] : [caret.pos, from];
      const { content } = side < 0 ? caret.parent : node;
      const joinLines = ({ tr }: CommandProps) => !!removeNode(tr, lower).insert(end, content);
      return this.editor.chain().command(joinLines).setTextSelection(end).run();
    };
    return {
      Backspace: deleteTo(-1),
      'Mod-Backspace': deleteTo(-1),
      'Shift-Backspace': deleteTo(-1),
      Delete: deleteTo(1),
      'Mod-Delete': deleteTo(1),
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
      // And from an empty line it would only divide the blocks around it, or lift it out of its cell.
      Enter: () => {
        moveToLetter(1);
        giveHeight();
        return this.editor.commands.command(({ tr, commands }) => {
          const { parent } = tr.selection.$from;
          if (!parent.isInline) return tr.selection.empty && parent.childCount === 0 && openLine(tr, commands);
          const { $from } = tr.deleteSelection().selection;
          let levels = 1;
          while ($from.node($from.depth - levels + 1).isInline) levels++;
          if ($from.node($from.depth - levels).type.name === 'listItem') levels++;
          if (canSplit(tr.doc, $from.pos, levels)) tr.split($from.pos, levels).scrollIntoView();
          return true;
        });
      },
    };
  },
});
