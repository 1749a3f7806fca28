import { Fragment, type Node, Slice } from '@tiptap/pm/model';

const linesOf = (block: Node) =>
  block.textBetween(0, block.content.size, undefined, ({ type }) => (type.name === 'hardBreak' ? '\n' : '\ufffc'));

/** The same node, with other text of the same length. */
function withText(node: Node, text: string): Node {
  let at = 0;
  const rewrite = (child: Node): Node => {
    if (!child.isLeaf) return child.copy(Fragment.from(child.children.map(rewrite)));
    at += child.nodeSize;
    return child.isText ? child.type.schema.text(text.slice(at - child.nodeSize, at), child.marks) : child;
  };
  return rewrite(node);
}

const replacing = (blanks: RegExp, blank: string) =>
  function inBlocks(node: Node): Node {
    if (node.isText) return node;
    if (!node.isTextblock) return node.copy(Fragment.from(node.children.map(inBlocks)));
    const lines = linesOf(node);
    const replaced = lines.replace(blanks, blank);
    return replaced === lines ? node : withText(node, replaced);
  };

/** Readers of HTML drop blanks at both ends of a line, and all but one in a row. */
export const keepBlanks = replacing(/(?<=^|[ \n]) | (?=\n|$)/g, '\u00a0');

/** For whoever goes on writing at the end of a line. */
export const freeLastBlanks = replacing(/(?<=\S)\u00a0(?=\n|$)/g, ' ');

const inSlice =
  (rewrite: (node: Node) => Node) =>
  ({ content, openStart, openEnd }: Slice) =>
    new Slice(Fragment.from(content.content.map(rewrite)), openStart, openEnd);

/** What is cut goes through HTML too. Where it is pasted, its outer blanks are blanks between words again. */
export const keepCopiedBlanks = inSlice(keepBlanks);
export const freeOuterBlanks = inSlice(replacing(/^\u00a0|\u00a0$/g, ' '));
