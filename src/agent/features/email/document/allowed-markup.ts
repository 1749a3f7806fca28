/*
 * Decides which elements and attributes may stay in markup, by the lists of DOMPurify. One
 * purifier for HTML and one for SVG are set up when the module loads, and both checks choose by
 * the element's namespace. Any other namespace, such as MathML, is refused.
 */
import createPurifier from 'dompurify';

export const svgNamespace = 'http://www.w3.org/2000/svg';
const htmlNamespace = 'http://www.w3.org/1999/xhtml';

/** These act on the page around them, or load and play by themselves. */
const refusedHtml = ['form', 'dialog', 'select', 'audio', 'video', 'map', 'area'];
/**
 * In lower case, as names are compared that way: `animateTransform` is looked up as
 * `animatetransform`.
 */
const refusedSvg = ['a', 'style', 'animate', 'animatecolor', 'animatemotion', 'animatetransform', 'set', 'mpath'];

function judge(profiles: Record<string, true>, refused: string[]) {
  const purifier = createPurifier(window);
  purifier.setConfig({ USE_PROFILES: profiles, FORBID_TAGS: refused });
  // The purifier shows its list of elements to hooks only.
  let known: Record<string, boolean> = {};
  purifier.addHook('uponSanitizeElement', (_node, { allowedTags }) => {
    known = allowedTags;
  });
  // Cleans a paragraph only to make the hook run, so it must come after the hook is added;
  // otherwise `known` would stay empty and every element would be refused.
  purifier.sanitize('<p></p>');
  return { purifier, elements: new Set(Object.keys(known).filter((name) => !refused.includes(name))) };
}

const judges = new Map([
  [htmlNamespace, judge({ html: true }, refusedHtml)],
  [svgNamespace, judge({ svg: true, svgFilters: true }, refusedSvg)],
]);

export function isAllowedElement({ namespaceURI, localName }: Element): boolean {
  return judges.get(namespaceURI ?? '')?.elements.has(localName.toLowerCase()) ?? false;
}

export function isAllowedAttribute({ namespaceURI, localName }: Element, name: string, value: string): boolean {
  return judges.get(namespaceURI ?? '')?.purifier.isValidAttribute(localName, name, value) ?? false;
}
