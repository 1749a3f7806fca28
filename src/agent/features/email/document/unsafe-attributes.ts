/*
 * Turns an element's attributes into a plain record for the editor, with the prefix put before the
 * names that `isUnsafe` picks out. Styles are not marked but rewritten by `inertStyle`, and names
 * that the DOM refuses are left out. `stripUnsafePrefix` is the way back, giving the attributes
 * their own names in the written HTML.
 */
import { inertStyle, isLoadable, isLoadableSet, isOpenable, namesOnlyLoadable } from './addresses';
import { isAllowedAttribute, svgNamespace } from './allowed-markup';

/** Under this prefix an attribute does nothing in the editor, and is still there when the body is stored. */
export const unsafeAttributePrefix = 'θunsafe_';

export type HtmlAttributes = Record<string, string>;

const runsCode = /^(action$|on|srcdoc$)/;
const pointsIntoThePage =
  /^((id|name|class|for|form|list|is|slot|part|interestfor|usemap|autofocus|accesskey|contenteditable|tabindex|target|download|ping|role)$|popover|command|aria-|data-)/;

function isUnsafe(element: Element, name: string, value: string): boolean {
  if (runsCode.test(name) || pointsIntoThePage.test(name)) return true;
  if (name === 'type' && value.toLowerCase() === 'submit') return true;
  // For a link this answer is final; the `href` of other elements falls through to the check for
  // loaded addresses.
  if (name === 'href' && element.localName === 'a') return !isOpenable(value);
  if (name === 'srcset') return !isLoadableSet(value);
  if (['src', 'href', 'xlink:href', 'background', 'poster'].includes(name)) return value !== '' && !isLoadable(value);
  if (element.namespaceURI === svgNamespace && !namesOnlyLoadable(value)) return true;
  return !isAllowedAttribute(element, name, value);
}

function isAttributeName(name: string): boolean {
  try {
    document.createAttribute(name);
    // The editor would read a blank as the end of a namespace.
    return !name.includes(' ');
  } catch {
    return false;
  }
}

export function parseHtmlAttributes(element: Element): HtmlAttributes {
  const entries = Array.from(element.attributes, ({ name, value }): [string, string] => {
    if (name === 'style') return [name, inertStyle(value)];
    // A name that already has the prefix is left alone, so reading marked HTML again does not
    // stack a second one. Lower case serves the test, and the record keeps the name as written:
    // `onClick` becomes `θunsafe_onClick`.
    const mustBeMarked = !name.startsWith(unsafeAttributePrefix) && isUnsafe(element, name.toLowerCase(), value);
    return [mustBeMarked ? unsafeAttributePrefix + name : name, value];
  });
  // The names are tested as they will be set, prefix included.
  return Object.fromEntries(entries.filter(([name]) => isAttributeName(name)));
}

export function stripUnsafePrefix(html: string): string {
  return html.replaceAll(unsafeAttributePrefix, '');
}
