/*
 * Shows the active e-mail for reading: title, addresses, attachments and the body in an editor
 * that can't be edited. Reply and forward are not drawn in the page but handed to the action panel
 * through the store. Each of them marks its draft as active for the current mail id, after asking
 * if the other kind of draft is open.
 */
import { css } from '@emotion/css';
import { useState } from 'react';
import { type EmailMessage, formatEmailAddressList } from '../../../model';
import {
  emailActions,
  selectActiveEmail,
  selectAssignedEmailInfo,
  selectIsConnectionError,
  selectIsEmailAnswered,
  selectMailId,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { offerFocus, subtleBorder } from '../../../ui';
import { AttachmentList } from '../attachments/attachment-list';
import { EmailPage, EmailTitle } from '../common/email-page';
import { IconTextButton } from '../common/icon-text-button';
import { useWindowWidthBelow } from '../common/use-window-width-below';
import { emailBodyContent } from '../document/body-markup';
import { EmailRichTextEditor } from '../editor/rich-text-editor';
import { controlsRow, useActionPanelControls } from '../frame/action-panel-host';
import { useUnsavedProgressGuard } from '../frame/unsaved-progress';
import { useEmailTranslations } from '../texts';
import { formatEmailDate } from '../texts/formats';

const format = { year: 'numeric', month: 'numeric', day: 'numeric', hour: 'numeric', minute: '2-digit' } as const;

/**
 * Three columns: label, addresses, time. The first label is followed by two dd elements, sender
 * and time, which fill its row. Each later label has one, which spans the two remaining columns;
 * without that, the next label's row would still start properly but long address lists would lose
 * the width of the time column.
 */
const header = css({
  display: 'grid',
  gridTemplateColumns: 'auto minmax(0, 1fr) auto',
  gap: '8px 20px',
  margin: 0,
  padding: 20,
  borderBottom: subtleBorder,
  dt: { gridColumn: 1, color: 'var(--text-muted)' },
  dd: { margin: 0, fontWeight: 500, overflowWrap: 'anywhere' },
  'dt:not(:first-of-type) + dd': { gridColumn: 'span 2' },
  time: { color: 'var(--text-muted)', fontWeight: 400 },
});

/**
 * A missing recipient list is shown as an empty one, whereas the Cc row is left out altogether
 * when the list is missing or empty.
 */
function EmailHeader({ email: { from, to, carbonCopy, sent } }: { email: EmailMessage }) {
  const { translations, language } = useEmailTranslations();
  return (
    <dl className={header}>
      <dt>{translations.From}</dt>
      <dd>{formatEmailAddressList(from)}</dd>
      <dd>
        <time dateTime={sent}>{formatEmailDate(sent, { locale: language, format })}</time>
      </dd>
      <dt>{translations.To}</dt>
      <dd>{formatEmailAddressList(to ?? [])}</dd>
      {carbonCopy?.length > 0 && (
        <>
          <dt>{translations.Cc}</dt>
          <dd>{formatEmailAddressList(carbonCopy)}</dd>
        </>
      )}
    </dl>
  );
}

function ResponseControls() {
  const { translations } = useEmailTranslations();
  const start = { isActive: true, entityId: useAppSelector(selectMailId) };
  const dispatch = useAppDispatch();
  // Each guard names just the other kind of draft. Pressing Reply with a reply already open asks
  // nothing, while an open forward raises the question first.
  const reply = useUnsavedProgressGuard(() => dispatch(emailActions.setEmailReplying(start)), ['forwarding']);
  const forward = useUnsavedProgressGuard(() => dispatch(emailActions.setEmailForwarding(start)), ['replying']);
  const both = { hideText: useWindowWidthBelow(970), disabled: useAppSelector(selectIsConnectionError) };

  // A focused button that has just shrunk to its icon would pop up its tooltip unasked.
  const [wasCompact, setWasCompact] = useState(both.hideText);
  // Setting state during render makes React render again at once, before the wide button is shown
  // with the old value. So after each widening the tooltip is off until it is allowed again.
  if (wasCompact && !both.hideText) setWasCompact(false);
  // Example: mounted at 1200 pixels, wasCompact is false and the tooltip off. Shrinking to 900
  // hides the text, but wasCompact stays false until the pointer enters or the focus leaves; from
  // then on the tooltip may show. Mounted at 900, it may show from the start.
  const allowTooltip = () => setWasCompact(both.hideText);

  return (
    <section className={controlsRow} aria-label={translations.EmailResponse} data-skip-index={0}>
      <IconTextButton
        {...both}
        id="replyBtn"
        qaIdentifier="email-go-to-reply-button"
        icon="ic-reply-16"
        text={translations.Reply}
        type={useAppSelector(selectIsEmailAnswered) ? 'secondary' : 'primary'}
        ref={offerFocus}
        disableTooltip={!wasCompact}
        onMouseEnter={allowTooltip}
        onBlur={allowTooltip}
        onClick={reply}
      />
      <IconTextButton
        {...both}
        qaIdentifier="email-go-to-forward-button"
        icon="ic-forward-16"
        text={translations.Forward}
        type="secondary"
        onClick={forward}
      />
    </section>
  );
}

/**
 * One element for the module's lifetime keeps the effect in useActionPanelControls from running on
 * each render. Everything that changes is selected inside ResponseControls.
 */
const controls = <ResponseControls />;

/**
 * The editor is keyed by mail id, so another e-mail gets a new editor instead of being put into
 * the one that shows the previous text.
 */
export function EmailView() {
  const email = useAppSelector(selectActiveEmail);
  const dispatch = useAppDispatch();
  useActionPanelControls(controls);
  return (
    <EmailPage id="email-view">
      <EmailTitle title={email.subject} emailAssignment={useAppSelector(selectAssignedEmailInfo)} />
      <EmailHeader email={email} />
      <AttachmentList
        attachments={email.attachments}
        onDownload={(file) => dispatch(emailActions.downloadAttachment(file))}
      />
      <div id="email-readonly-body">
        <EmailRichTextEditor key={email.mailId} content={emailBodyContent(email)} editable={false} />
      </div>
    </EmailPage>
  );
}
