/*
 * Gives paragraphs and list items an indent level from 0 to 8 that survives being written as HTML
 * and read again. Both commands run through `move`, which picks the nearest list item or else the
 * nearest paragraph, records the new level on it and, for an item, also changes its nesting.
 * Paragraphs show their level as padding, while items show it by the list they are in.
 */
import { type Command, Extension, findParentNode } from '@tiptap/core';
import type { ResolvedPos } from '@tiptap/pm/model';

export enum IndentableNodeType {
  listItem = 'listItem',
  paragraph = 'paragraph',
}

declare module '@tiptap/core' {
  interface Commands<ReturnType> {
    indent: { indent: () => ReturnType; outdent: () => ReturnType };
  }
}

const minLevel = 0;
const maxLevel = 8;
const clamp = (level: number) => Math.min(maxLevel, Math.max(minLevel, level));

const closest = (type: IndentableNodeType) => findParentNode((node) => node.type.name === type);

/** Their depths, from the outermost on. */
export function enclosingLists(position: ResolvedPos): number[] {
  const depths = Array.from({ length: position.depth + 1 }, (_, depth) => depth);
  return depths.filter((depth) => ['bulletList', 'orderedList'].includes(position.node(depth).type.name));
}

function move(step: 1 | -1): Command {
  return ({ tr, commands, dispatch }) => {
    const item = closest(IndentableNodeType.listItem)(tr.selection);
    const target = item ?? closest(IndentableNodeType.paragraph)(tr.selection);
    if (!target || !dispatch) return true;

    const { node, pos } = target;
    const current: number = node.attrs.indent ?? 0;
    const place = tr.doc.resolve(pos);
    // The first item of a list has none before it to nest under, so its level stays. Any other
    // takes the number of lists around it: 1 for the second item of an outer list, which then
    // sinks into a second list.
    const sunk = place.index() === 0 ? current : enclosingLists(place).length;
    const level = clamp(item && step === 1 ? sunk : current + step);
    if (level === node.attrs.indent) return true;

    // This comes before sinking or lifting, since `pos` holds for the document as it is now.
    // `type` is recorded because rendering sees attributes, not the node.
    tr.setNodeMarkup(pos, undefined, { ...node.attrs, indent: level, type: node.type.name }, node.marks);
    if (item && step === 1) commands.sinkListItem(IndentableNodeType.listItem);
    if (item && step === -1) commands.liftListItem(IndentableNodeType.listItem);
    return true;
  };
}

export const IndentExtension = Extension.create({
  name: 'indent',
  addGlobalAttributes: () => [
    {
      types: Object.values(IndentableNodeType),
      attributes: {
        indent: {
          default: null,
          parseHTML(element) {
            // A missing attribute reads as 0. "12" is clamped to 8, and "1.5" or "x" gives null.
            const level = Number(element.getAttribute('data-indent'));
            return Number.isInteger(level) ? clamp(level) : null;
          },
          renderHTML({ indent, type }) {
            if (indent === null) return {};
            const padding = type === IndentableNodeType.paragraph && { style: `padding-left: ${indent * 2}em` };
            return { 'data-indent': indent, ...padding };
          },
        },
        type: {
          default: null,
          parseHTML: (element) => element.getAttribute('data-type'),
          renderHTML: ({ type }) => ({ 'data-type': type }),
        },
      },
    },
  ],
  addCommands: () => ({ indent: () => move(1), outdent: () => move(-1) }),
});
