/**
 * Rewrites an element's text nodes in place, so that blanks a browser would collapse leave the
 * data itself. A walk first joins the text into one string, with marks for block edges, kept line
 * breaks and objects. Runs of blanks are judged there by their neighbours, which lets a run spread
 * over several inline elements count as one, and the noted offsets lead back to the nodes.
 */
const names = (list: string) => new Set(list.split(/\s+/));

const blocks = names(`address article aside blockquote br caption center col colgroup dd details dialog dir div dl dt
  fieldset figcaption figure footer form h1 h2 h3 h4 h5 h6 header hgroup hr legend li main menu nav ol option p pre
  search section summary table tbody td tfoot th thead tr ul`);
const objects = names('button img input select svg textarea');
const hidden = names('noscript rp script style template title');

type Display = 'inline' | 'block' | 'object' | 'hidden';

/** Also what no browser knows, like Word's `st1:City`, is inline. */
function displayOf({ localName }: Element, style: string): Display {
  const display = /(?:^|[;\s])display\s*:\s*([\w-]+)/.exec(style)?.[1];
  if (display === 'none' || hidden.has(localName)) return 'hidden';
  // The sentence goes on around an object, as around a letter, but its content has lines of its
  // own.
  if (display?.startsWith('inline-') || objects.has(localName)) return 'object';
  return display === 'block' || blocks.has(localName) ? 'block' : 'inline';
}

function whiteSpaceOf({ localName }: Element, style: string): string | undefined {
  const whiteSpace = /white-space(?:-collapse)?\s*:\s*([\w-]+)/.exec(style)?.[1];
  return whiteSpace ?? (['pre', 'textarea'].includes(localName) ? 'pre' : undefined);
}

/**
 * Both marks are one character long and no blank, so they end a run, and a line break swapped for
 * one leaves the offsets right.
 */
const lineEnd = '\0';
const object = '\ufffc';

/**
 * Leaves the blanks that a browser shows: one between words, none at the ends of a line.
 * A part of a sentence may begin or end with one, unless the markup's own line ends there.
 */
export function withoutHiddenBlanks<Root extends Element>(root: Root, isPart = false, inherited = ''): Root {
  const texts: [text: Text, start: number][] = [];
  let all = '';

  function readText(text: Text, whiteSpace: string): void {
    const keepsLines = /^(pre|break-spaces)/.test(whiteSpace);
    const keepsAll = keepsLines && !/^(pre-line|preserve-breaks)$/.test(whiteSpace);
    // Text that keeps all its blanks is not noted here, so it stays as it is and may be shortened
    // in `all`.
    if (!keepsAll) texts.push([text, all.length]);
    const seen = keepsAll ? text.data.replace(/[^\n]+/g, object) : text.data;
    all += keepsLines ? seen.replaceAll('\n', lineEnd) : seen;
  }

  function readElement(element: Element, outer: string): void {
    const style = element.getAttribute('style')?.toLowerCase() ?? '';
    const display = displayOf(element, style);
    const whiteSpace = whiteSpaceOf(element, style) ?? outer;
    if (display === 'object') all += object;
    if (display === 'object' || display === 'hidden') {
      // A hidden element adds nothing to `all`, so the blanks before and after it meet in one run.
      withoutHiddenBlanks(element, false, whiteSpace);
      return;
    }
    const edge = display === 'block' ? lineEnd : '';
    all += edge;
    readChildren(element, whiteSpace);
    all += edge;
  }

  function readChildren(parent: Element, whiteSpace: string): void {
    for (const child of parent.childNodes) {
      if (child.nodeType === Node.TEXT_NODE) readText(child as Text, whiteSpace);
      if (child.nodeType === Node.ELEMENT_NODE) readElement(child as Element, whiteSpace);
    }
  }

  readChildren(root, inherited);
  const shown = new Set<number>();
  for (const { 0: blanks, index } of all.matchAll(/[ \t\r\n\f]+/g)) {
    // At the ends of a part, " word" keeps its blank, while a run with a line break counts as the
    // end of a line and goes.
    const outside = isPart && !blanks.includes('\n') ? object : lineEnd;
    const neighbours = [all[index - 1] ?? outside, all[index + blanks.length] ?? outside];
    if (!neighbours.includes(lineEnd)) shown.add(index);
  }
  for (const [text, start] of texts) {
    // For "a", two blanks and "b", the run starts at 1: the blank at 1 becomes the space, the one
    // at 2 goes.
    text.data = text.data.replace(/[ \t\r\n\f]/g, (_, at) => {
      if (all[start + at] === lineEnd) return '\n';
      return shown.has(start + at) ? ' ' : '';
    });
  }
  return root;
}
