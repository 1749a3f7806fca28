import { Extension } from '@tiptap/core';
import { Plugin, TextSelection } from '@tiptap/pm/state';

/** What replaces marked text that ends in another element than it begins in. */
export const MarkedText = Extension.create({
  name: 'markedText',

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        // The toolkit would leave the caret where the marked text ended, apart from the first letter.
        handleTextInput({ state: { doc, schema, tr }, dispatch }, from, to, text) {
          const [$from, $to] = [doc.resolve(from), doc.resolve(to)];
          if ($from.sameParent($to) || !$from.parent.inlineContent) return false;
          const caret = from + text.length;
          tr.insert(from, schema.text(text, $from.marksAcross($to) ?? $from.marks())).delete(caret, to + text.length);
          dispatch(tr.setSelection(TextSelection.create(tr.doc, caret)).scrollIntoView());
          return true;
        },
      },
    }),
  ],
});
