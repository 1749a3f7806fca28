/*
 * Draws the button that asks the store to start a new email. It dispatches the request and leaves
 * the rest to the state, and it is disabled while the store reports a connection error.
 */
import { StrellButton } from '#kit/react/button';
import { emailActions, selectIsConnectionError, useAppDispatch, useAppSelector } from '../../../state';
import { useEmailTranslations } from '../texts';

export function NewEmailButton() {
  const { translations } = useEmailTranslations();
  const dispatch = useAppDispatch();
  return (
    <StrellButton
      qaIdentifier="new-email-button"
      type="secondary"
      size="narrow"
      icon="ic-mail-16"
      text={translations.NewEmail}
      disabled={useAppSelector(selectIsConnectionError)}
      onClick={() => dispatch(emailActions.setStartingNewEmail({ isActive: true }))}
    />
  );
}
