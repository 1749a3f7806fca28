import { type Fragment, type Node, type ResolvedPos, Slice } from '@tiptap/pm/model';

export const isCell = ({ attrs }: Node) => ['td', 'th'].includes(attrs.tagName);

/** What deleting to this side would reach: the cell around the caret, or the next block. An empty line goes first. */
export function besideCaret(caret: ResolvedPos, side: -1 | 1): { node: Node; from: number } | undefined {
  if (caret.parentOffset !== (side < 0 ? 0 : caret.parent.content.size)) return;
  for (let { depth } = caret; depth > 0; depth--) {
    const around = caret.node(depth);
    if (isCell(around)) return { node: around, from: caret.before(depth) };
    const node = caret.node(depth - 1).maybeChild(caret.index(depth - 1) + side);
    if (!node) continue;
    if (side > 0 && caret.parent.childCount === 0) return;
    return { node, from: side < 0 ? caret.before(depth) - node.nodeSize : caret.after(depth) };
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
