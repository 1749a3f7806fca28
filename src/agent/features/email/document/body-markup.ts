import { getHTMLFromFragment } from '@tiptap/core';
import { DOMParser, Fragment, type Node, type Schema } from '@tiptap/pm/model';
import { freeLastBlanks, keepBlanks } from './blanks';
import { withoutHiddenBlanks } from './shown-blanks';
import { defaultParagraphStyle } from './standard-nodes';
import { stripUnsafePrefix, unsafeAttributePrefix } from './unsafe-attributes';

/** Nothing in it loads or runs. An element, not a document: received names would shadow a document's members. */
function inertContainer(): HTMLElement {
  return document.implementation.createHTMLDocument().createElement('div');
}

/** The fields of a form shadow its members, like `nodeName`, so forms go before anything else reads the tree. */
function withoutForms(html: string): HTMLElement {
  const container = inertContainer();
  container.innerHTML = html;
  const range = container.ownerDocument.createRange();
  for (const form of container.querySelectorAll('form')) {
    range.selectNodeContents(form);
    Element.prototype.replaceWith.call(form, range.extractContents());
  }
  return container;
}

/** The toolkit would build the nodes that this attribute names, with any tag and attributes, past all parse rules. */
const sliceAttribute = 'data-pm-slice';

/** For what is pasted or dropped, which the editor parses by itself. */
export function pastableMarkup(html: string): string {
  // What follows belongs to the system's clipboard.
  const container = withoutHiddenBlanks(withoutForms(html.replace(/<!--EndFragment-->.*/s, '')), true);
  for (const element of container.querySelectorAll(`[${sliceAttribute}]`)) element.removeAttribute(sliceAttribute);
  // What is text now can be markup when it is parsed again.
  return container.innerHTML.replace(new RegExp(sliceAttribute, 'gi'), `${unsafeAttributePrefix}$&`);
}

/** The toolkit would drop blanks at the ends of inline elements. */
export const withItsBlanks = { preserveWhitespace: true } as const;

/** A template or a signature, which may be less than a paragraph. */
export function parseInsertion(schema: Schema, html: string): Fragment {
  const { content } = DOMParser.fromSchema(schema).parseSlice(withoutHiddenBlanks(withoutForms(html)), withItsBlanks);
  return content.content.every((node) => node.isInline) ? content : parseBody(schema, html).content;
}

/** Falls back to the bare text, so that no received e-mail is unreadable. */
export function parseBody(schema: Schema, html: string): Node {
  const parser = DOMParser.fromSchema(schema);
  try {
    return freeLastBlanks(parser.parse(withoutHiddenBlanks(withoutForms(html)), withItsBlanks));
  } catch {
    const body = withoutForms(html);
    for (const unseen of body.querySelectorAll('style, script, title')) unseen.remove();
    return parser.parse(withoutForms(textAsHtml(body.textContent)), withItsBlanks);
  }
}

function textAsHtml(text: string): string {
  const container = inertContainer();
  for (const line of text.split(/\r\n?|\n/)) {
    const paragraph = container.appendChild(container.ownerDocument.createElement('p'));
    paragraph.setAttribute('style', `${defaultParagraphStyle} white-space: pre-wrap;`);
    paragraph.textContent = line;
  }
  return container.innerHTML;
}

/** The HTML that an editor starts from. */
export function emailBodyContent(email: { htmlBody?: string | null; textBody?: string | null } | undefined): string {
  return email?.htmlBody || (email?.textBody ? textAsHtml(email.textBody) : '');
}

const written = new WeakMap<Node, string>();

/** The HTML that is stored. A block that did not change is not written anew: a quote can be megabytes long. */
export function writeBody({ children, type: { schema } }: Node): string {
  const write = (block: Node) => stripUnsafePrefix(getHTMLFromFragment(Fragment.from(keepBlanks(block)), schema));
  return children
    .map((block) => {
      const html = written.get(block) ?? write(block);
      written.set(block, html);
      return html;
    })
    .join('');
}
