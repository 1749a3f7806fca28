import { Extension } from '@tiptap/core';
import { DOMParser, Fragment, type Node, type ParseOptions, type ResolvedPos, Slice } from '@tiptap/pm/model';
import { Plugin } from '@tiptap/pm/state';
import type { EditorView } from '@tiptap/pm/view';
import { isOpenable } from './addresses';
import { freeOuterBlanks, keepCopiedBlanks } from './blanks';
import { pastableMarkup, withItsBlanks } from './body-markup';
import { openEmptyCells } from './empty-cells';
import { fitPastedTables, keepTables } from './tables';

/** No link may lead the window away, and no received control may submit or choose anything. */
function takeClick({ editable }: EditorView, event: MouseEvent): void {
  const target = event.target as Element;
  if (target.closest('a, button, input, label')) event.preventDefault();
  const address = target.closest('a')?.getAttribute('href');
  const isMeant = event.button === 1 || (event.button === 0 && (!editable || event.ctrlKey || event.metaKey));
  if (address && isMeant && isOpenable(address)) window.open(address.trim(), '_blank', 'noopener,noreferrer');
}

/** Line by line, also the empty ones. No reader of HTML shows a tab. */
function parsePastedText(text: string, place: ResolvedPos): Slice {
  const { schema } = place.doc.type;
  const lines = text.replaceAll('\t', '    ').split(/\r\n?|\n/);
  const paragraphs = lines.map((line) =>
    schema.node('paragraph', null, line ? schema.text(line, place.marks()) : undefined),
  );
  return new Slice(Fragment.from(paragraphs), 1, 1);
}

/** For programs that know no markup: a line for each that is shown, and a tab between the cells of a row. */
function plainText(node: Node): string | undefined {
  if (node.isText) return node.text;
  if (node.type.name === 'hardBreak') return '\n';
  // As newsletters hide what a list of e-mails shows of them.
  if (/display\s*:\s*none/i.test(node.attrs.attrs?.style ?? node.attrs.style)) return;
  const parts = node.children.map(plainText);
  if (node.isInline) return parts.join('');
  // A break that ends a line begins no other.
  if (node.isTextblock) return parts.join('').replace(/\n$/, '');
  const lines = parts.filter((part) => part !== undefined);
  if (lines.length > 0) return node.attrs.tagName === 'tr' ? parts.join('\t') : lines.join('\n');
}

class ClipboardParser extends DOMParser {
  override parseSlice(markup: globalThis.Node, options?: ParseOptions): Slice {
    return super.parseSlice(markup, { ...options, ...withItsBlanks });
  }
}

/** How the sender's elements behave under the mouse, and what is copied and pasted. */
export const ReceivedMarkup = Extension.create({
  name: 'receivedMarkup',

  // A table's cell outlasts what is pasted into it.
  extendNodeSchema: ({ name }) => ({ definingAsContext: name === 'CustomUnknownNode' }),

  addProseMirrorPlugins() {
    const { schema } = this.editor;
    return [
      new Plugin({
        props: {
          clipboardParser: new ClipboardParser(schema, DOMParser.fromSchema(schema).rules),
          transformCopied: (slice) => keepCopiedBlanks(keepTables(slice)),
          clipboardTextSerializer: (_slice, { state: { doc, selection } }) =>
            plainText(doc.copy(selection.content().content)) ?? '',
          transformPasted: (slice) => fitPastedTables(freeOuterBlanks(slice)),
          transformPastedHTML: pastableMarkup,
          clipboardTextParser: parsePastedText,
          handleDOMEvents: { click: takeClick, auxclick: takeClick },
        },
      }),
      openEmptyCells(),
    ];
  },
});
