/*
 * Builds the formatting toolbar from one table of tools, each with its id, text keys, command and
 * the mark or list it switches. The same command serves twice: as a trial that tells whether the
 * button is enabled, and for real on a click. Arrow keys move among the tools, with one Tab stop
 * for the group. The children follow after a divider, outside that group.
 */
import type { ChainedCommands, Editor } from '@tiptap/core';
import { useEditorState } from '@tiptap/react';
import { Fragment, type ReactNode, useRef } from 'react';
import { StrellIconButton } from '#kit/react/button';
import { StrellTooltip } from '#kit/react/tooltip';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import { useEmailTranslations } from '../texts';
import * as styles from './editor.styles';

type Chain = ChainedCommands;

/** With the mark or the list that the tool switches, if it does. */
const tools = [
  ['bold', 'Bold', 'BoldShortcut', (chain: Chain) => chain.toggleBold(), 'bold'],
  ['italic', 'Italic', 'ItalicShortcut', (chain: Chain) => chain.toggleItalic(), 'italic'],
  ['underline', 'Underline', 'UnderlineShortcut', (chain: Chain) => chain.toggleUnderline(), 'underline'],
  ['numeric-list', 'NumberedList', 'NumberedListShortcut', (chain: Chain) => chain.toggleOrderedList(), 'orderedList'],
  ['bullet-list', 'BulletedList', 'BulletedListShortcut', (chain: Chain) => chain.toggleBulletList(), 'bulletList'],
  ['indent-right', 'IncreaseIndent', 'IncreaseIndent', (chain: Chain) => chain.indent(), undefined],
  ['indent-left', 'DecreaseIndent', 'DecreaseIndent', (chain: Chain) => chain.outdent(), undefined],
] as const;

/**
 * The first three tools, bold, italic and underline, are marks. This number places the divider and
 * limits the trial run below to those three, so it has to change along with the order of the
 * table.
 */
const markCount = 3;
/**
 * One element serves in two places: before the tool at index 3, and before the children.
 */
const divider = <span className={`divider ${styles.divider}`} />;

export function EmailEditorToolbar({
  editor,
  disabled,
  children,
}: {
  editor: Editor;
  /**
   * Disables the tools here; the children have to be given their own disabled state.
   */
  disabled: boolean;
  children: ReactNode;
}) {
  const { translations } = useEmailTranslations();
  const ref = useRef<HTMLDivElement>(null);
  const { focusedIndex } = useRovingFocus({ ref, selector: 'button', loop: true, orientation: 'horizontal' });
  const states = useEditorState({
    editor,
    // A chain from can() tries the command without changing the document. For indexes 3 to 6 the
    // comparison is already true, so lists and indents are never tried and count as runnable. The
    // two indent tools switch nothing: their isActive is undefined, and so their buttons get no
    // aria-pressed.
    selector: () =>
      tools.map(([, , , command, switched], index) => ({
        isActive: switched && editor.isActive(switched),
        canRun: index >= markCount || command(editor.can().chain()).run(),
      })),
  });

  return (
    <div className={`strell-rte-toolbar ${styles.toolbar}`}>
      <div
        ref={ref}
        className={`styling-btns ${styles.group}`}
        role="toolbar"
        aria-label={translations.TextEditingTools}
      >
        {tools.map(([id, name, tooltip, command], index) => (
          <Fragment key={id}>
            {index === markCount && divider}
            <StrellTooltip content={translations[tooltip]}>
              <StrellIconButton
                qaIdentifier={id}
                icon={`ic-${id}-16`}
                type="tertiary"
                style="neutral"
                size="tiny"
                ariaLabel={translations[name]}
                active={states[index]?.isActive}
                aria-pressed={states[index]?.isActive}
                disabled={disabled || !states[index]?.canRun}
                tabIndex={index === focusedIndex ? 0 : -1}
                onClick={() => command(editor.chain()).run()}
                onMouseUp={() => editor.commands.focus()}
              />
            </StrellTooltip>
          </Fragment>
        ))}
      </div>
      {divider}
      {children}
    </div>
  );
}
