import type { Editor } from '@tiptap/core';
import { EditorContent, useEditor } from '@tiptap/react';
import { type ReactNode, type Ref, useEffect, useImperativeHandle, useState } from 'react';
import { isTextField } from '#kit/held-enter';
import { emailActions, selectEmailEditor, useAppDispatch, useAppSelector } from '../../../state';
import { parseBody, parseInsertion } from '../document/body-markup';
import { enclosingLists } from '../document/indent';
import { emailSchemaMembers } from '../document/schema';
import { useEmailTranslations } from '../texts';
import * as styles from './editor.styles';

export interface EditorHandle {
  focus(): void;
}

interface EmailRichTextEditorProps {
  ref?: Ref<EditorHandle>;
  /** The HTML to start from. */
  content: string;
  editable: boolean;
  /** A number is the caret's place. */
  autofocus?: boolean | number;
  onUpdate?(editor: Editor): void;
  onLeave?(caret: number): void;
  renderToolbar?(editor: Editor): ReactNode;
}

/** Inserts the template or signature that waits in the store, and gives the notice that tells of it. */
function useInsertedContent(editor: Editor): [notice: string, clear: () => void] {
  const { translations } = useEmailTranslations();
  const { insertedContent, templates } = useAppSelector(selectEmailEditor);
  const dispatch = useAppDispatch();
  const [notice, setNotice] = useState('');

  useEffect(() => {
    if (!insertedContent?.content || !editor.isEditable) return;
    const { entityId, content } = insertedContent;
    try {
      const isTemplate = templates.some(({ id }) => String(id) === entityId);
      const { $to, from, to } = editor.state.selection;
      // Among the points of a list, a signature would become one of them.
      const [list] = isTemplate ? [] : enclosingLists($to);
      const place = list ? $to.after(list) : { from, to };
      // It may come late, while the agent writes the subject.
      const commands = isTextField(document.activeElement) ? editor.chain() : editor.chain().focus();
      commands.insertContentAt(place, parseInsertion(editor.schema, content)).run();
      setNotice(isTemplate ? translations.TemplateInserted : translations.SignatureInserted);
    } catch (error) {
      const errorMessage = error instanceof Error ? error.message : String(error);
      dispatch(emailActions.setEmailEditorError({ entityId, errorMessage }));
    }
    dispatch(emailActions.setEmailEditorInsertedContent(undefined));
  }, [editor, insertedContent, templates, translations, dispatch]);

  return [notice, () => setNotice('')];
}

export function EmailRichTextEditor({
  ref,
  content,
  editable,
  autofocus,
  onUpdate,
  onLeave,
  renderToolbar,
}: EmailRichTextEditorProps) {
  const { translations } = useEmailTranslations();
  const [options] = useState(() => ({
    extensions: emailSchemaMembers,
    editable,
    autofocus,
    editorProps: {
      attributes: {
        role: editable ? 'textbox' : 'document',
        'aria-label': translations.EmailText,
        ...(editable && { 'aria-multiline': 'true' }),
      },
      // Keeps the caret clear of the toolbar, which stays at the top.
      scrollThreshold: 56,
      scrollMargin: 56,
    },
    // Parsed by the editor's own schema, a long body need not be copied into it.
    onBeforeCreate({ editor }: { editor: Editor }) {
      Object.assign(editor.options, { content: parseBody(editor.schema, content) });
    },
  }));
  const editor = useEditor({
    ...options,
    onUpdate: ({ editor }) => onUpdate?.(editor),
    onBlur: ({ editor }) => onLeave?.(editor.state.selection.head),
  });
  const [notice, clearNotice] = useInsertedContent(editor);
  useImperativeHandle(ref, () => ({ focus: () => editor.commands.focus() }), [editor]);

  return (
    <div className={`strell-rte ${styles.frame}`} autotest-selector="email-rte">
      <div className={`strell-rte-body ${styles.body}`} data-skip-index={0}>
        <span className="strell-sr-only" aria-live="polite">
          {notice}
        </span>
        <EditorContent editor={editor} onKeyDown={clearNotice} />
      </div>
      {renderToolbar?.(editor)}
    </div>
  );
}
