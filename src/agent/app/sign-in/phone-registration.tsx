import { css } from '@emotion/css';
import { type FormEvent, useEffect, useRef, useState } from 'react';
import { expiryMarkKey } from '../../features/session';
import { appLogger } from '../../model';
import { registrationActions, useAppDispatch, useAppSelector } from '../../state';
import {
  AriaLive,
  ErrorNotificationBanner,
  LargeButton,
  NotificationType,
  SectionPanel,
  useLocalizedStrings,
} from '../../ui';
import { phoneRegistrationStrings } from './phone-registration.strings';

const shortestNumber = 2;
const expiryWarningMs = 3_600_000;

const page = css({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  height: '100%',
});
const panel = css({ width: 300 });
const form = css({ display: 'grid', gap: 'var(--space-4)' });
const title = css({ font: 'var(--font-heading)' });

interface PhoneRegistrationFormProps {
  register(phoneNumber: string): void;
  hasRegisteredPhone: boolean;
  isRegistering: boolean;
  registrationFailed: boolean;
  hasSessionExpired: boolean;
  forceValue?: string;
}

export function PhoneRegistrationForm(props: PhoneRegistrationFormProps) {
  const { register, hasRegisteredPhone, isRegistering, registrationFailed, hasSessionExpired, forceValue = '' } = props;
  const { strings } = useLocalizedStrings(phoneRegistrationStrings);
  const [value, setValue] = useState(forceValue);
  const [announcement, setAnnouncement] = useState('');
  const field = useRef<HTMLInputElement>(null);
  const phoneNumber = value.trim();

  useEffect(() => field.current?.focus(), []);
  useEffect(() => {
    if (!registrationFailed && !hasSessionExpired) return;
    setAnnouncement('');
    field.current?.focus();
  }, [registrationFailed, hasSessionExpired]);

  function submit(event: FormEvent) {
    event.preventDefault();
    setAnnouncement(strings.pageIsLoading);
    sessionStorage.removeItem(expiryMarkKey);
    register(phoneNumber);
  }

  return (
    <>
      {registrationFailed && <ErrorNotificationBanner message={strings.error} />}
      {!registrationFailed && hasSessionExpired && (
        <ErrorNotificationBanner type={NotificationType.Warning} message={strings.warning} />
      )}
      {!hasRegisteredPhone && (
        <SectionPanel id="phone-registration" className={panel}>
          <form className={form} onSubmit={submit}>
            <span className="strell-sr-only" aria-live={AriaLive.Polite}>
              {announcement}
            </span>
            <div aria-hidden>
              <p className={title}>{strings.phoneNumber}</p>
              <p className="strell-muted">{strings.useAsAgent}</p>
            </div>
            <input
              ref={field}
              id="phone-number-entry"
              className="large"
              type="text"
              inputMode="tel"
              aria-label={`${strings.phoneNumber} ${strings.useAsAgent}`}
              value={phoneNumber}
              disabled={isRegistering}
              onChange={(event) => setValue(event.target.value)}
            />
            <LargeButton
              id="phone-number-button"
              type="submit"
              disabled={phoneNumber.length < shortestNumber || isRegistering}
            >
              {isRegistering ? strings.signingIn : strings.signIn}
            </LargeButton>
          </form>
        </SectionPanel>
      )}
    </>
  );
}

/** Tells of an expiry once. */
function takeExpiryMark(): boolean {
  const expiredAt = Number(sessionStorage.getItem(expiryMarkKey));
  sessionStorage.removeItem(expiryMarkKey);
  return Date.now() - expiredAt < expiryWarningMs;
}

export function PhoneRegistrationPage() {
  const { isRegistered, isLoading, isInError } = useAppSelector((state) => state.registration.phoneNumberRegistration);
  const dispatch = useAppDispatch();
  const [hasSessionExpired, setHasSessionExpired] = useState(takeExpiryMark);

  function register(phoneNumber: string) {
    appLogger.info({ logContext: 'Authentication', message: `Submitting number for registration ${phoneNumber}` });
    setHasSessionExpired(false);
    dispatch(registrationActions.setRegistrationRequested({ phoneNumber }));
  }

  return (
    <div className={page}>
      <main>
        <PhoneRegistrationForm
          register={register}
          hasRegisteredPhone={isRegistered}
          isRegistering={isLoading}
          registrationFailed={isInError}
          hasSessionExpired={hasSessionExpired}
        />
      </main>
    </div>
  );
}
