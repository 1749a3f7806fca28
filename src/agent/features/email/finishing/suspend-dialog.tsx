/*
 * Offers a button that opens a dialog for suspending the current e-mail until a chosen day, and
 * then dispatches the suspension with the status picked in the release button. The date is kept in
 * local state, outside the modal, so it survives closing and reopening. A due date still in the
 * store at mount marks an attempt that failed: it becomes the initial date and opens the dialog at
 * once.
 */
import { useState } from 'react';
import { StrellButton } from '#kit/react/button';
import { StrellModal } from '#kit/react/modal';
import { addToDate, isTodayOrPast, type StatusOption, startOfToday, startOfTomorrow } from '../../../model';
import {
  emailActions,
  selectIsConnectionError,
  selectMailId,
  selectSuspendDueDate,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { ReleaseButton } from '../../status';
import { useUnsavedProgressGuard } from '../frame/unsaved-progress';
import { useEmailTranslations } from '../texts';
import { DatePicker } from './date-picker';

export function SuspendEmailDialog() {
  const { translations } = useEmailTranslations();
  const entityId = useAppSelector(selectMailId);
  const isOffline = useAppSelector(selectIsConnectionError);
  const dispatch = useAppDispatch();
  // A suspension that failed has left its date, and the dialog opens again.
  const failedDate = useAppSelector(selectSuspendDueDate);
  const [isOpen, setIsOpen] = useState(Boolean(failedDate));
  const [date, setDate] = useState(() => (failedDate ? new Date(failedDate) : startOfTomorrow()));

  // A date chosen earlier is kept as long as it lies ahead. Opened on the 30th the dialog offers
  // the 31st; opened again on the 31st, that date counts as today and the 1st takes its place.
  function open() {
    // The e-mail may have been open for days.
    if (isTodayOrPast(date)) setDate(startOfTomorrow());
    setIsOpen(true);
  }
  // Clearing the failed suspension in the store matters as much as hiding the dialog: otherwise
  // the next mount would find the date and open it again.
  function close() {
    setIsOpen(false);
    if (failedDate) dispatch(emailActions.setEmailSuspending({ isActive: false }));
  }
  const suspend = useUnsavedProgressGuard((status?: StatusOption) =>
    dispatch(emailActions.setEmailSuspending({ isActive: true, entityId, dueDate: date.toISOString(), status })),
  );

  return (
    <>
      <StrellButton
        qaIdentifier="email-suspend"
        type="secondary"
        text={translations.Suspend}
        disabled={isOffline}
        onClick={open}
      />
      {isOpen && (
        <StrellModal
          qaIdentifier="suspended-email-modal"
          heading={translations.SuspendEmail}
          closeLabel={translations.Close}
          onClose={close}
        >
          <DatePicker
            id="suspended-email-date-picker"
            value={date}
            setDate={setDate}
            minDate={startOfToday()}
            maxDate={addToDate(startOfToday(), { years: 1 })}
          />
          <footer>
            <StrellButton qaIdentifier="cancel" type="secondary" text={translations.Cancel} onClick={close} />
            <ReleaseButton
              id="suspend-email-button"
              text={translations.SuspendedAndGoAvailable}
              interactionTitle={translations.SuspendAndSetStatusTo}
              disabled={isOffline}
              setStatusAndSaveState={(status) => {
                // Hides the dialog first, so that a question about an open draft doesn't appear on
                // top of it. close() would not do here, as it also dispatches the end of a failed
                // suspension just before the new one starts.
                setIsOpen(false);
                suspend(status);
              }}
            />
          </footer>
        </StrellModal>
      )}
    </>
  );
}
