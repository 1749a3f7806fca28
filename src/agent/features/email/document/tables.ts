import { type Fragment, type Node, type ResolvedPos, Slice } from '@tiptap/pm/model';

export const isCell = ({ attrs }: Node) => ['td', 'th'].includes(attrs.tagName);

/** Any other node only surrounds these. */
const isReached = ({ isInline, isTextblock, type, attrs }: Node) =>
  isInline || isTextblock || /list/i.test(type.name) || ['hr', 'table', 'td', 'th'].includes(attrs.tagName);

/** What deleting to this side would reach, unless it is a letter: the cell around the caret, or what is next. */
export function besideCaret(caret: ResolvedPos, side: -1 | 1) {
  let itemsLeft = 0;
  for (let place = caret; ; place = place.doc.resolve(place.pos + side)) {
    const node = side < 0 ? place.nodeBefore : place.nodeAfter;
    if (node?.isText || (!node && place.depth === 0)) return;
    if (!node && isCell(place.parent)) return { node: place.parent, from: place.before(), itemsLeft };
    if (!node && place.parent.type.name === 'listItem') itemsLeft++;
    if (!node || !isReached(node)) continue;
    // An empty line goes first.
    if (side > 0 && caret.parent.childCount === 0) return { node: caret.parent, from: caret.before(), itemsLeft: 0 };
    return { node, from: side < 0 ? place.pos - node.nodeSize : place.pos, itemsLeft };
  }
}

function cellsIn(content: Fragment): Node[] {
  const cells: Node[] = [];
  content.descendants((node) => {
    if (isCell(node)) cells.push(node);
    return !isCell(node);
  });
  return cells;
}

/** How far a slice can be open at this side without taking a table apart. A single cell is no table. */
function levelsAboveTable(content: Fragment, side: 'firstChild' | 'lastChild'): number {
  let levels = 0;
  for (let node = content[side]; node; node = node[side]) {
    if (node.attrs.tagName === 'table' && cellsIn(node.content).length > 1) return levels;
    levels++;
  }
  return Number.POSITIVE_INFINITY;
}

/** Rows without their table look right in the editor, and are loose lines once they are written. */
export function keepTables({ content, openStart, openEnd }: Slice): Slice {
  return new Slice(
    content,
    Math.min(openStart, levelsAboveTable(content, 'firstChild')),
    Math.min(openEnd, levelsAboveTable(content, 'lastChild')),
  );
}

/** A single cell goes into the sentence around it. Below a table there is a line to write on. */
export function fitPastedTables(slice: Slice): Slice {
  const { content } = slice;
  const [cell, another] = cellsIn(content);
  if (cell && !another && cell.textContent === content.textBetween(0, content.size))
    return fitPastedTables(Slice.maxOpen(cell.content));

  const kept = keepTables(slice);
  const below = content.lastChild?.type.schema.node('paragraph');
  if (!below || levelsAboveTable(content, 'lastChild') === Number.POSITIVE_INFINITY) return kept;
  return new Slice(content.addToEnd(below), kept.openStart, 1);
}
