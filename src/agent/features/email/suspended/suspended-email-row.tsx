/*
 * Draws one suspended e-mail as a table row and lets the agent resume it. The e-mail comes in as a
 * prop, while the right to resume is read from the store, so a change of status updates the button
 * without new props. A click only dispatches the start of the operation with the mail id; the
 * watcher of that action does the work. The button takes its tab index from the list, which moves
 * the focus from row to row.
 */
import { StrellButton } from '#kit/react/button';
import { AgentStatus, isTodayOrPast, SuspendedBy, type SuspendedEmail } from '../../../model';
import {
  emailActions,
  type RootState,
  selectCurrentStatusName,
  selectCustomStatusList,
  selectIsConnectionError,
  selectIsEmailBusy,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { ClippedText } from '../../../ui';
import { useEmailTranslations } from '../texts';
import { formatEmailDate } from '../texts/formats';

const emailListDateFormat = { month: 'short', day: 'numeric', year: 'numeric' } as const;

/**
 * Custom statuses are added to these when the right to resume is checked; a current status found
 * in neither keeps the button disabled.
 */
const idleStatuses = [
  AgentStatus.Available,
  AgentStatus.NotAvailable,
  AgentStatus.NotSet,
  AgentStatus.BusyOnBreak,
  AgentStatus.AcceptInternalCalls,
];

function selectCanResume(state: RootState): boolean {
  const resumable = [...idleStatuses, ...selectCustomStatusList(state).map(({ status }) => status)];
  const isFree = resumable.includes(selectCurrentStatusName(state)) && !selectIsEmailBusy(state);
  return isFree && !selectIsConnectionError(state);
}

export function SuspendedEmailRow({ email, tabIndex }: { email: SuspendedEmail; tabIndex: number }) {
  const { translations, language } = useEmailTranslations();
  const dispatch = useAppDispatch();
  const { mailId, incomingEmail, suspendedReason, suspendedDateUtc, dueDateUtc } = email;
  // An e-mail without its incoming message still gets a row, with an empty sender and the text for
  // a missing subject.
  const { from = '', to, cc } = incomingEmail ?? {};
  // `||` rather than `??`, so that an empty subject gets the substitute text too.
  const subject = incomingEmail?.subject || translations.NoSubject;
  const dateOf = (date?: string | null) => formatEmailDate(date, { locale: language, format: emailListDateFormat });
  const isDue = isTodayOrPast(dueDateUtc);
  const reasons = {
    [SuspendedBy.User]: translations.SuspendedByUser,
    [SuspendedBy.System]: translations.SuspendedBySystem,
  };

  // A label marks the To and Cc lines, whose double quotes are dropped: `"Front Desk"` shows as
  // `Front Desk`. The subject and the sender have no label and keep theirs.
  const line = (name: string, text: string, label?: string) => (
    <div className="line">
      {label && <span className="strell-muted">{label}</span>}
      <ClippedText data-qa-id={`${name}-${mailId}`} whole={label ? text.replaceAll('"', '') : text} maxWidth={350} />
    </div>
  );

  // The badge tells a due date by its style alone, so it is hidden from screen readers, and a
  // second text says in words that the date has passed.
  return (
    <tr>
      <td>
        <strong>{line('subject', subject)}</strong>
        {line('from', from)}
        {line('to', to ?? '', translations.To)}
        {cc && line('cc', cc, translations.Cc)}
      </td>
      <td>
        <strong data-qa-id={`suspended-reason-${mailId}`}>{suspendedReason && reasons[suspendedReason]}</strong>
        <div data-qa-id={`suspended-date-${mailId}`}>{dateOf(suspendedDateUtc)}</div>
      </td>
      <td data-qa-id={`due-date-${mailId}`}>
        <span className={`strell-badge ${isDue ? 'strell-badge_dangerous' : ''}`} aria-hidden="true">
          {dateOf(dueDateUtc)}
        </span>
        <span className="strell-sr-only">
          {isDue ? `${dateOf(dueDateUtc)} ${translations.DueDatePassed}` : dateOf(dueDateUtc)}
        </span>
      </td>
      <td data-qa-id={`resume-${mailId}`}>
        <StrellButton
          type="tertiary"
          size="narrow"
          text={translations.Resume}
          ariaLabel={[translations.Resume, subject, translations.Email].join(' ')}
          tabIndex={tabIndex}
          disabled={!useAppSelector(selectCanResume)}
          onClick={() => dispatch(emailActions.setEmailResuming({ isActive: true, entityId: mailId }))}
        />
      </td>
    </tr>
  );
}
