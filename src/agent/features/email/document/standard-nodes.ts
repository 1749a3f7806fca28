import { type Attributes, commands, mergeAttributes } from '@tiptap/core';
import { Bold } from '@tiptap/extension-bold';
import { Heading } from '@tiptap/extension-heading';
import { Italic } from '@tiptap/extension-italic';
import { BulletList, ListItem, OrderedList } from '@tiptap/extension-list';
import { Paragraph } from '@tiptap/extension-paragraph';
import { Underline } from '@tiptap/extension-underline';
import type { Node, ResolvedPos } from '@tiptap/pm/model';
import { inertStyle } from './addresses';
import { unsafeAttributePrefix } from './unsafe-attributes';

export const defaultParagraphStyle = 'margin: 0; word-wrap: normal; min-height: 1em;';

export enum OrderedListType {
  decimal = '1',
  lowerAlpha = 'a',
  lowerRoman = 'i',
}

export enum BulletListStyle {
  disc = 'disc',
  circle = 'circle',
  square = 'square',
}

const markedClass = `${unsafeAttributePrefix}class`;

/** Without the padding that was written for an indent, which would outlast the next change of level. */
function ownStyle(element: Element): string {
  const style = element.getAttribute('style') ?? '';
  const isIndented = element.matches('[data-indent][data-type=paragraph]');
  return inertStyle(isIndented ? style.replace(/padding-left:[^;]*;?/, '') : style);
}

/** What the sender said of an element's look. */
function look(defaultStyle: string | null = null): Attributes {
  return {
    style: { default: defaultStyle, parseHTML: (element) => ownStyle(element) || null },
    class: {
      default: null,
      parseHTML: (element) => element.getAttribute('class') ?? element.getAttribute(markedClass),
      renderHTML: (attributes) => ({ [markedClass]: attributes.class }),
    },
    align: { default: null },
    dir: { default: null },
  };
}

function markerOf<Marker>(list: Node, markers: Marker[]): Marker | undefined {
  return markers[(list.firstChild?.attrs.indent ?? 0) % markers.length];
}

/** The toolkit would take signs for commands, and away: the underscores of `__init__`, the minus of "- 20 EUR". */
const asTyped = { addInputRules: () => [], addPasteRules: () => [] };

export const EmailParagraph = Paragraph.extend({ addAttributes: () => look(defaultParagraphStyle) });

export const EmailHeading = Heading.extend({
  content: 'block*',
  addAttributes: () => ({ ...look(), level: { default: 1, rendered: false } }),
  ...asTyped,
  addKeyboardShortcuts: () => ({}),
});

/** Before the inline elements that begin there, or around the place. */
function outsideInline(place: ResolvedPos): ResolvedPos {
  return place.parent.isInline ? outsideInline(place.doc.resolve(place.before())) : place;
}

export const EmailListItem = ListItem.extend({
  // A received item may begin with any block.
  content: 'block+',
  addAttributes: () => look(),
  addCommands: () => ({
    // The toolkit takes a `span` around the caret for the line, and would free that from its quote, cell and table.
    toggleList:
      (...list) =>
      (props) => {
        const { tr, chain } = props;
        const { selection, storedMarks } = tr;
        const { $from, $to } = selection;
        const toggle = commands.toggleList(...list);
        if (!$from.parent.isInline && !$to.parent.isInline) return toggle(props);
        const steps = tr.steps.length;
        return chain()
          .setTextSelection({ from: outsideInline($from).pos, to: outsideInline($to).pos })
          .command(toggle)
          .command(() => !!tr.setSelection(selection.map(tr.doc, tr.mapping.slice(steps))).setStoredMarks(storedMarks))
          .run();
      },
  }),
});

const keeping = { keepMarks: true, keepAttributes: true };

export const EmailBulletList = BulletList.extend({
  addAttributes: () => ({ ...look(), type: { default: null } }),
  renderHTML({ node, HTMLAttributes }) {
    const marker = { style: `list-style-type: ${markerOf(node, Object.values(BulletListStyle))}` };
    return ['ul', mergeAttributes(marker, HTMLAttributes), 0];
  },
  addKeyboardShortcuts() {
    // It also says that it did nothing when it took a list back, and then the other key would make it anew.
    const toggle = () => this.editor.commands.toggleBulletList() || true;
    return { 'Mod-Shift-b': toggle, 'Mod-Shift-B': toggle };
  },
  ...asTyped,
}).configure(keeping);

export const EmailOrderedList = OrderedList.extend({
  addAttributes() {
    return { ...this.parent?.(), ...look() };
  },
  renderHTML({ node, HTMLAttributes: { start, ...others } }) {
    const type = markerOf(node, Object.values(OrderedListType));
    return ['ol', { ...others, start: start === 1 ? null : start, type }, 0];
  },
  addKeyboardShortcuts() {
    const toggle = () => this.editor.commands.toggleOrderedList() || true;
    return { 'Mod-Shift-n': toggle, 'Mod-Shift-N': toggle };
  },
  ...asTyped,
}).configure(keeping);

export const EmailBold = Bold.extend({ addAttributes: () => look(), ...asTyped });
export const EmailItalic = Italic.extend({ addAttributes: () => look(), ...asTyped });
export const EmailUnderline = Underline.extend({ addAttributes: () => look() });
