/*
 * Connects a draft to the rich text editor and fills the toolbar with the formatting tools and the
 * buttons for files, templates and signatures. The editor starts from the draft's HTML. Edits go
 * out through changeBody as a function that writes the HTML on demand, and the caret goes to the
 * store when the editor loses the focus, so that the same draft can open at that place again. A
 * connection error disables the toolbar, while the text stays editable.
 */
import type { Editor } from '@tiptap/core';
import { type Ref, useRef } from 'react';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import type { EmailDraft } from '../../../model';
import {
  emailActions,
  selectEmailEditor,
  selectEmailSignatures,
  selectEmailTemplates,
  selectIsConnectionError,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { IconTextButton } from '../common/icon-text-button';
import { useWindowWidthBelow } from '../common/use-window-width-below';
import { emailBodyContent, writeBody } from '../document/body-markup';
import { useEmailTranslations } from '../texts';
import * as styles from './editor.styles';
import { type EditorHandle, EmailRichTextEditor } from './rich-text-editor';
import { TemplateDropdown } from './template-dropdown';
import { EmailEditorToolbar } from './toolbar';

/**
 * Forms a second group of arrow-key navigation, apart from the formatting tools, so Tab stops once
 * in each.
 */
function ExtraButtons({ disabled, onOpenFileDialog }: { disabled: boolean; onOpenFileDialog(): void }) {
  const { translations } = useEmailTranslations();
  const ref = useRef<HTMLDivElement>(null);
  const { focusedIndex } = useRovingFocus({ ref, selector: 'button', loop: true, orientation: 'horizontal' });
  // Below a window width of 915 the buttons hide their text and shrink from 'narrow' to 'tiny'.
  const hideText = useWindowWidthBelow(915);
  // A dropdown without templates is filtered out before positions are given. With signatures but
  // no templates, the signature button moves up from position 2 to 1 and leaves no gap. The
  // selectors are hooks, so they run here on each render, whether or not the dropdown is drawn.
  const dropdowns = [
    {
      id: 'attach-template',
      icon: 'ic-document-file-outline-16',
      text: translations.InsertTemplate,
      templates: useAppSelector(selectEmailTemplates),
    },
    {
      id: 'attach-signature',
      icon: 'ic-pen-signature-16',
      text: translations.AddSignature,
      templates: useAppSelector(selectEmailSignatures),
    },
  ] as const;
  // The position is compared with the index of the roving focus, so it has to match the button's
  // place in the group: 0 for files, then the dropdowns.
  const buttonAt = (position: number) =>
    ({
      type: 'tertiary',
      style: 'neutral',
      size: hideText ? 'tiny' : 'narrow',
      hideText,
      disabled,
      tabIndex: position === focusedIndex ? 0 : -1,
    }) as const;

  return (
    <div ref={ref} className={styles.group}>
      <IconTextButton
        {...buttonAt(0)}
        qaIdentifier="attach-files-button"
        icon="ic-attachment-16"
        text={translations.AttachFiles}
        onClick={onOpenFileDialog}
      />
      {dropdowns
        .filter(({ templates }) => templates.length > 0)
        .map((dropdown, index) => (
          <TemplateDropdown key={dropdown.id} {...buttonAt(index + 1)} {...dropdown} />
        ))}
    </div>
  );
}

interface EmailWritableBodyProps {
  email: EmailDraft;
  autofocus: boolean;
  editorRef: Ref<EditorHandle>;
  /** Writing the HTML of a long quote takes time, so it waits until somebody needs it. */
  changeBody(readHtml: () => string): void;
  onOpenFileDialog(): void;
}

export function EmailWritableBody({
  email,
  autofocus,
  editorRef,
  changeBody,
  onOpenFileDialog,
}: EmailWritableBodyProps) {
  const disabled = useAppSelector(selectIsConnectionError);
  // A caret stored for a different draft is ignored, and autofocus decides instead. With position
  // 12 stored for this draft, the editor opens with the caret at 12.
  const caret = useAppSelector(selectEmailEditor).caret;
  const dispatch = useAppDispatch();
  const { draftId } = email;
  // ProseMirror documents are immutable, so a reader that runs later still writes the text as it
  // was at this update.
  const report = ({ state: { doc } }: Editor) => changeBody(() => writeBody(doc));
  return (
    <div id="email-writable-body">
      <EmailRichTextEditor
        ref={editorRef}
        content={emailBodyContent(email)}
        editable
        autofocus={caret?.draftId === draftId ? caret?.position : autofocus}
        onUpdate={report}
        onLeave={(position) => dispatch(emailActions.setEmailEditorCaret({ draftId, position }))}
        renderToolbar={(editor) => (
          <EmailEditorToolbar editor={editor} disabled={disabled}>
            <ExtraButtons disabled={disabled} onOpenFileDialog={onOpenFileDialog} />
          </EmailEditorToolbar>
        )}
      />
    </div>
  );
}
