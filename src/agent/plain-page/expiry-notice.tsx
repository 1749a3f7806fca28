import { StrellButton } from '#kit/react/button';
import { StrellModal } from '#kit/react/modal';
import { phoneRegistrationStrings } from '../app/sign-in/phone-registration.strings';
import { useLocalizedStrings } from '../ui';

/** Not the browser's `alert`, which may hold up the agent's other tabs as well. */
export function ExpiryNotice({ onClose }: { onClose(): void }) {
  const { strings } = useLocalizedStrings(phoneRegistrationStrings);
  return (
    <StrellModal
      qaIdentifier="session-expired"
      role="alertdialog"
      heading={strings.warning}
      closeLabel={strings.signIn}
      onClose={onClose}
    >
      <footer>
        <StrellButton text={strings.signIn} onClick={onClose} />
      </footer>
    </StrellModal>
  );
}
