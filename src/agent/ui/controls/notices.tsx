/*
 * Shows messages in the kit's banner styles: an alert, a line of error text, and a notice with a
 * button. The tone can be chosen for the alert only; the other two take theirs from the same
 * table.
 */
import { css, cx } from '@emotion/css';
import type { ReactNode } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { AriaLive, AriaRole } from '../accessibility/aria';
import { leaveFocus, offerFocus } from '../accessibility/focus';
import { TertiaryButton } from './button';

export enum NotificationType {
  Error = 'Error',
  Warning = 'Warning',
}

const tones = {
  [NotificationType.Error]: 'strell-banner strell-banner_dangerous',
  [NotificationType.Warning]: 'strell-banner strell-banner_warning',
};

const banner = css({ width: 300, marginBottom: 24 });

export function ErrorNotificationBanner({
  message,
  type = NotificationType.Error,
}: {
  message: ReactNode;
  type?: NotificationType;
}) {
  // The id is fixed, so only one such banner should be in the document at a time. The assertive
  // role makes screen readers announce it at once.
  return (
    <div
      id="error-notification"
      className={cx(tones[type], banner)}
      data-qa-type={type}
      role={AriaRole.Alert}
      aria-live={AriaLive.Assertive}
    >
      {message}
    </div>
  );
}

interface ErrorTextProps {
  id: string;
  text: string;
  iconAreaLabel?: string;
  errorStyleOverrides?: string;
  errorTextStyleOverrides?: string;
}

const errorLine = css({ alignItems: 'center', minHeight: 44 });
/**
 * The colour reaches only an `svg` directly inside the span; an icon in a wrapper would not get
 * it.
 */
const errorText = css({ display: 'flex', alignItems: 'center', gap: 8, '& > svg': { color: 'var(--banner-icon)' } });

export function ErrorText({ id, text, iconAreaLabel, errorStyleOverrides, errorTextStyleOverrides }: ErrorTextProps) {
  // The suffix leaves the plain id to another element: `phone` gives `phone-error`.
  return (
    <p id={`${id}-error`} className={cx(tones.Error, errorLine, errorStyleOverrides)}>
      <span className={cx(errorText, errorTextStyleOverrides)}>
        <StrellIcon type="ic-stop-disable-16" ariaLabel={iconAreaLabel} />
        {text}
      </span>
    </p>
  );
}

interface NoticeWithButtonProps {
  id: string;
  className?: string;
  buttonText: string;
  pressButton: () => void;
  disabled?: boolean;
  children: ReactNode;
}

/**
 * The text's column may shrink to 2em, so a long text is cut off before the button loses any
 * width.
 */
const notice = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(2em, 1fr) auto',
  alignItems: 'center',
  gap: 16,
  paddingBlock: 8,
});
/**
 * Overrides the tertiary button's height of 32, since a class passed in is merged last.
 */
const noticeButton = css({ height: 20 });

export function NoticeWithButton({
  id,
  className,
  buttonText,
  pressButton,
  disabled,
  children,
}: NoticeWithButtonProps) {
  // Preventing the default of the mouse press keeps the focus where it is, but the click still
  // follows, so `pressButton` runs. The button's id is derived from the notice's: `hold` gives
  // `hold-button`.
  return (
    <div id={id} className={cx(tones.Warning, notice, className)}>
      <span className="strell-truncate">{children}</span>
      <TertiaryButton
        ref={offerFocus}
        id={`${id}-button`}
        className={noticeButton}
        disabled={disabled}
        onMouseDown={leaveFocus}
        onClick={pressButton}
      >
        {buttonText}
      </TertiaryButton>
    </div>
  );
}
