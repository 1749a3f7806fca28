import { type Fragment, type Node, Slice } from '@tiptap/pm/model';

function cellsIn(content: Fragment): Node[] {
  const cells: Node[] = [];
  content.descendants((node) => {
    const isCell = ['td', 'th'].includes(node.attrs.tagName);
    if (isCell) cells.push(node);
    return !isCell;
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
