import { Extension } from '@tiptap/core';
import { deleteSelection } from '@tiptap/pm/commands';
import type { Node } from '@tiptap/pm/model';
import { Plugin, TextSelection, type Transaction } from '@tiptap/pm/state';
import { Transform } from '@tiptap/pm/transform';

/** Lines between rows, and rows without their table. Readers of HTML show both in another order. */
function tornParts(doc: Node): number {
  let count = 0;
  doc.descendants((node, _position, parent) => {
    const isPart = /^(caption|col|colgroup|thead|tbody|tfoot|tr|td|th)$/.test(node.attrs.tagName);
    if (isPart !== /^(table|colgroup|thead|tbody|tfoot|tr)$/.test(parent?.attrs.tagName)) count++;
  });
  return count;
}

/**
 * The toolkit puts the rest of the last block into the first. Where that would tear a table, the rest stays in its own.
 * @returns Where the marked text ends that is still to be deleted.
 */
function deleteInLastBlock(tr: Transaction, from: number, to: number): number {
  const $from = tr.doc.resolve(from);
  const shared = $from.sharedDepth(to);
  if ($from.depth === shared) return to;
  const joined = new Transform(tr.doc).deleteRange(from, to).doc;
  if (tornParts(joined) <= tornParts(tr.doc)) return to;
  const between = $from.after(shared + 1);
  tr.delete(between, to);
  return between;
}

/** What deletes or replaces marked text that ends in another element than it begins in. */
export const MarkedText = Extension.create({
  name: 'markedText',

  addCommands: () => ({
    deleteSelection:
      () =>
      ({ state, tr, dispatch }) => {
        const { from, to } = tr.selection;
        const end = dispatch ? deleteInLastBlock(tr, from, to) : to;
        if (end === to) return deleteSelection(state, dispatch);
        tr.delete(from, end).setSelection(TextSelection.create(tr.doc, from)).scrollIntoView();
        return true;
      },
  }),

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        // The toolkit would leave the caret where the marked text ended, apart from the first letter.
        handleTextInput({ state: { doc, schema, tr }, dispatch }, from, to, text) {
          const [$from, $to] = [doc.resolve(from), doc.resolve(to)];
          if ($from.sameParent($to) || !$from.parent.inlineContent) return false;
          const caret = from + text.length;
          tr.insert(from, schema.text(text, $from.marksAcross($to) ?? $from.marks()));
          tr.delete(caret, deleteInLastBlock(tr, caret, to + text.length));
          dispatch(tr.setSelection(TextSelection.create(tr.doc, caret)).scrollIntoView());
          return true;
        },
      },
    }),
  ],
});
