/*
 * Puts together the screen on which a reply, a forward or a new e-mail is written. The draft lives
 * in the store and is read and changed through its `DraftKind`, so one component serves the three.
 * Recipients and attachments are dispatched at once, while subject and body go through
 * `usePausedChanges`, whose `flush` is handed to `useSending`. The send and discard buttons are
 * given to the action panel and reach back into the draft through a ref.
 */
import { useImperativeHandle, useMemo, useRef } from 'react';
import { StrellButton } from '#kit/react/button';
import { StrellModal } from '#kit/react/modal';
import {
  selectAssignedEmailInfo,
  selectIsConnectionError,
  selectUnansweredSend,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { AttachmentFileInput, UploadAttachmentList } from '../attachments/upload-list';
import { EmailPage, EmailTitle } from '../common/email-page';
import { IconTextButton } from '../common/icon-text-button';
import { useWindowWidthBelow } from '../common/use-window-width-below';
import type { EditorHandle } from '../editor/rich-text-editor';
import { EmailWritableBody } from '../editor/writable-body';
import { controlsRow, useActionPanelControls } from '../frame/action-panel-host';
import { useEmailTranslations } from '../texts';
import { type DraftKind, forward, isAnswer, newEmail, reply } from '../workers/draft-kinds';
import { areFilesMissing } from './draft-errors';
import { EmailDraftHeader } from './draft-header';
import { usePausedChanges } from './use-paused-changes';
import { useSending } from './use-sending';

interface Commands {
  send(): void;
  discard(): void;
}

interface SubmissionProps {
  kind: DraftKind;
  isSending: boolean;
  /**
   * A getter instead of the commands themselves, so that a click finds those of the latest render,
   * or null when no draft is mounted.
   */
  commands(): Commands | null;
}

function SubmissionControls({ kind, isSending, commands }: SubmissionProps) {
  const { translations } = useEmailTranslations();
  const isOffline = useAppSelector(selectIsConnectionError);
  // A draft that may have gone out takes no more files. Send finds out, and goes on with a new one.
  const lacksFiles = useAppSelector((state) => {
    // With a file still uploading, Send is disabled, unless this draft's id is the one that
    // `selectUnansweredSend` gives.
    const draft = kind.select(state);
    return areFilesMissing(draft) && draft.draftId !== selectUnansweredSend(state);
  });
  const hideText = useWindowWidthBelow(900);
  return (
    <section className={controlsRow} aria-label={translations.EmailSubmission}>
      <IconTextButton
        qaIdentifier="email-send-button"
        icon="ic-plane-send-16"
        text={translations.Send}
        hideText={hideText}
        loading={isSending}
        disabled={isOffline || lacksFiles}
        onClick={() => commands()?.send()}
      />
      <IconTextButton
        qaIdentifier="email-discard-button"
        icon="ic-trash-16"
        type="secondary"
        text={translations.Discard}
        hideText={hideText}
        disabled={isOffline}
        onClick={() => commands()?.discard()}
      />
    </section>
  );
}

/**
 * Closing the dialog and Cancel do the same. `onSend` is `sending.send`, whereas the button in the
 * panel calls `sending.submit`.
 */
function SubjectMissingModal({ onSend, onClose }: { onSend(): void; onClose(): void }) {
  const { ConfirmSendEmailModal: texts, Close } = useEmailTranslations().translations;
  return (
    <StrellModal
      qaIdentifier="subject-missing-modal"
      width={480}
      heading={texts.SubjectMissing}
      description={texts.SendEmailWithoutSubject}
      closeLabel={Close}
      onClose={onClose}
    >
      <footer>
        <StrellButton qaIdentifier="cancel" type="secondary" text={texts.Cancel} onClick={onClose} />
        <StrellButton qaIdentifier="send" text={texts.Send} onClick={onSend} />
      </footer>
    </StrellModal>
  );
}

/** Not in a `form`: a button in the quoted e-mail would submit it. */
function Draft({ id, kind }: { id: string; kind: DraftKind }) {
  const draft = useAppSelector((state) => kind.select(state));
  const assignment = useAppSelector(selectAssignedEmailInfo);
  const dispatch = useAppDispatch();
  const editor = useRef<EditorHandle>(null);
  const fileInput = useRef<HTMLInputElement>(null);
  // Subject and body share this one object, so a single `flush` or `cancel` covers both.
  const typed = usePausedChanges(kind);
  const sending = useSending(kind, typed.flush);

  const commands = useRef<Commands>(null);
  // Without a dependency list the handle is renewed after each render. The memoized controls below
  // rely on that, since they would otherwise go on calling the `submit` of an older render.
  useImperativeHandle(commands, () => ({
    send: sending.submit,
    discard() {
      // Comes before the dispatch, so that typing still held back is called off by the time
      // discarding starts.
      typed.cancel();
      // An answer is named by the assigned e-mail's `MailId`; a draft that is no answer has null
      // here.
      dispatch(kind.setDiscarding({ isActive: true, entityId: isAnswer(kind) ? assignment.MailId : null }));
    },
  }));
  const { isWaiting } = sending;
  // The element stays the same while the user types and is made anew when `kind` or `isWaiting`
  // changes. Anything else that the buttons need must come from the store or through `commands`,
  // or be added to the dependencies.
  useActionPanelControls(
    useMemo(
      () => <SubmissionControls kind={kind} isSending={isWaiting} commands={() => commands.current} />,
      [kind, isWaiting],
    ),
  );

  // The body hands over `readHtml`, a function, and the subject is wrapped in one to match, so the
  // HTML need not be written out at each key press. The editor takes the focus at the start just
  // for a reply.
  return (
    // What is typed until the addresses are checked would go out cut off.
    <EmailPage id={id} inert={isWaiting}>
      {isAnswer(kind) && <EmailTitle title={draft.subject} emailAssignment={assignment} />}
      <EmailDraftHeader
        draft={draft}
        errors={sending.errors}
        onChange={(recipients) => dispatch(kind.update(recipients))}
        onSubjectInput={(subject) => typed.add('subject', () => subject)}
      />
      <UploadAttachmentList
        attachments={draft.attachments}
        onRemoveAttachment={(item) => dispatch(kind.removeAttachment(item))}
        onRetryAttachment={(item) => dispatch(kind.addAttachments([item]))}
        focusEditor={() => editor.current?.focus()}
      />
      <AttachmentFileInput ref={fileInput} onFilesAdded={(items) => dispatch(kind.addAttachments(items))} />
      <EmailWritableBody
        email={draft}
        autofocus={kind === reply}
        editorRef={editor}
        changeBody={(readHtml) => typed.add('htmlBody', readHtml)}
        onOpenFileDialog={() => fileInput.current?.click()}
      />
      {sending.isAskingForSubject && <SubjectMissingModal onSend={sending.send} onClose={sending.goOnWriting} />}
    </EmailPage>
  );
}

/**
 * The keys are the values that `of` accepts, and each entry is spread into `Draft` as its props.
 */
const screens = {
  reply: { id: 'email-reply-draft', kind: reply },
  forward: { id: 'email-forward-draft', kind: forward },
  new: { id: 'email-send-draft', kind: newEmail },
};

/** Each draft gets a screen of its own, which starts from what the service made. */
export function EmailDraftScreen({ of }: { of: keyof typeof screens }) {
  const screen = screens[of];
  const draftId = useAppSelector((state) => screen.kind.select(state).draftId);
  // The key makes React mount a new `Draft` when the id changes. The uncontrolled subject field
  // and the open recipient rows depend on it, as they read the draft at mount and would otherwise
  // keep the previous one's values. Until there is an id, nothing is shown.
  return draftId ? <Draft key={draftId} {...screen} /> : null;
}
