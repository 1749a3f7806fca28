import { DOMParser, type Node, type Schema } from '@tiptap/pm/model';
import { defaultParagraphStyle } from './standard-nodes';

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

/** For markup that the editor parses by itself: what is pasted, and templates. */
export function insertableMarkup(html: string): string {
  return withoutForms(html).innerHTML;
}

/** Falls back to the bare text, so that no received e-mail is unreadable. */
export function parseBody(schema: Schema, html: string): Node {
  const parser = DOMParser.fromSchema(schema);
  const body = withoutForms(html);
  try {
    return parser.parse(body);
  } catch {
    for (const unseen of body.querySelectorAll('style, script, title')) unseen.remove();
    return parser.parse(withoutForms(textAsHtml(body.textContent)));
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
