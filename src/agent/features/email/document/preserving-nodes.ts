/*
 * Keeps received elements in the document with their own names and attributes, so that a sender's
 * layout outlasts editing. The factory builds node types that differ in group, content and
 * selector; each parses an element into `tagName` and `attrs` and renders from these two. Images
 * and links have fixed tags and keep just the attributes.
 */
import { type Attributes, Mark, Node } from '@tiptap/core';
import { isAllowedElement, svgNamespace } from './allowed-markup';
import { type HtmlAttributes, parseHtmlAttributes } from './unsafe-attributes';

const blockTags = ['div', 'details', 'blockquote'];
const inlineTags = `span mark small sub sup abbr strike cite time ruby rb rp rt del ins s q output bdi bdo data var samp
  wbr dfn font code tt kbd big acronym nobr label button picture source`.split(/\s+/);

/** Taken by another member of the schema, or by none. */
export const knownHtmlTags = [
  ...'script iframe a html head meta style link body title h1 h2 h3 h4 h5 h6 p ul ol li br b i strong em img'.split(
    ' ',
  ),
  ...inlineTags,
  ...blockTags,
  'summary',
  'svg',
];

/**
 * Not rendered by the toolkit, because each `renderHTML` here puts the whole object on its element
 * itself.
 */
const allAttributes = { default: {}, rendered: false, parseHTML: parseHtmlAttributes } satisfies Attributes[string];

interface CustomHtmlNodeConfig {
  name: string;
  group: 'block' | 'inline';
  content: string;
  selector: string;
  xmlNS?: string;
}

/** A node that keeps its element's name and attributes. The children of an element that no node takes stay. */
export function createCustomHtmlNode({ name, group, content, selector, xmlNS }: CustomHtmlNodeConfig) {
  // Both sides of the comparison must agree: SVG elements go to the SVG node and HTML elements to
  // the others. Without it, an SVG `text` would also match the selector for unknown tags.
  const takes = (element: Element) =>
    (element.namespaceURI === svgNamespace) === (xmlNS === svgNamespace) && isAllowedElement(element);

  return Node.create({
    name,
    group,
    content,
    inline: group === 'inline',
    selectable: false,
    addAttributes: () => ({
      attrs: allAttributes,
      tagName: { default: group === 'block' ? 'div' : 'span', rendered: false, parseHTML: (from) => from.localName },
    }),
    // For ProseMirror `false` refuses the element, so that other rules are tried, and `null`
    // accepts it without attributes from this rule.
    parseHTML: () => [{ tag: selector, getAttrs: (element) => takes(element) && null }],
    // A namespace and a blank before the tag name make ProseMirror create the element in that
    // namespace; the 0 marks where the children go.
    renderHTML: ({ node: { attrs } }) => [xmlNS ? `${xmlNS} ${attrs.tagName}` : attrs.tagName, attrs.attrs, 0],
  });
}

export const CustomBlockNodeBlockContent = createCustomHtmlNode({
  name: 'CustomBlockNodeBlockContent',
  group: 'block',
  content: 'block*',
  selector: blockTags.join(),
});

export const CustomInlineNodeInlineContent = createCustomHtmlNode({
  name: 'CustomInlineNodeInlineContent',
  group: 'inline',
  content: 'inline*',
  selector: inlineTags.join(),
});

export const CustomInlineNodeTextContent = createCustomHtmlNode({
  name: 'CustomInlineNodeTextContent',
  group: 'inline',
  content: 'text*',
  selector: 'textarea, input',
});

export const CustomBlockInlineNode = createCustomHtmlNode({
  name: 'CustomBlockInlineNode',
  group: 'block',
  content: 'inline*',
  selector: 'summary',
});

/**
 * Table parts such as `tr` and `td` land here, which is why other modules recognise them by
 * `tagName`. A tag that gets a node of its own belongs in `knownHtmlTags`, or this selector
 * matches it as well.
 */
export const CustomUnknownNode = createCustomHtmlNode({
  name: 'CustomUnknownNode',
  group: 'block',
  content: 'block*',
  selector: `:not(${knownHtmlTags.join()})`,
});

export const CustomSVGNode = createCustomHtmlNode({
  name: 'CustomSVGNode',
  group: 'inline',
  content: 'inline*',
  selector: 'svg, svg *',
  xmlNS: svgNamespace,
});

export const EmailImage = Node.create({
  name: 'image',
  group: 'inline',
  inline: true,
  addAttributes: () => ({ attrs: allAttributes }),
  parseHTML: () => [{ tag: 'img' }],
  renderHTML: ({ node }) => ['img', node.attrs.attrs],
});

/**
 * "color: red" becomes "cursor: pointer; color: red", and a cursor the sender chose is kept. The
 * result is a new object, so the mark's own attributes stay as received.
 */
function withPointer({ style = '', ...others }: HtmlAttributes): HtmlAttributes {
  return { ...others, style: /cursor\s*:/i.test(style) ? style : `cursor: pointer; ${style}`.trim() };
}

/**
 * Not inclusive, so what is typed right behind a link isn't part of it.
 */
export const EmailLink = Mark.create({
  name: 'link',
  // Outside the other marks, so that a partly bold link stays one link.
  priority: 1000,
  inclusive: false,
  addAttributes: () => ({ attrs: allAttributes }),
  parseHTML: () => [{ tag: 'a', getAttrs: (element) => element.namespaceURI !== svgNamespace && null }],
  renderHTML: ({ mark }) => ['a', withPointer(mark.attrs.attrs), 0],
});
