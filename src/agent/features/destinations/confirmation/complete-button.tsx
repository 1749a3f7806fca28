import { type ReactNode, useEffect, useState } from 'react';
import { selectIsShowSpinner, useAppSelector } from '../../../state';
import { CircleLoader, LargeButton } from '../../../ui';
import * as styles from './confirmation.styles';

const shortestSpinMs = 1000;

/** Shows that the application is busy, for long enough to be seen. Otherwise it shows its children. */
function SpinnerContainer({ spinnerSize, children }: { spinnerSize: number; children?: ReactNode }) {
  const isBusy = useAppSelector(selectIsShowSpinner);
  const [heldSince, setHeldSince] = useState<number>();

  useEffect(() => {
    if (isBusy) setHeldSince(Date.now());
  }, [isBusy]);

  useEffect(() => {
    if (!heldSince) return;
    const timer = setTimeout(() => setHeldSince(undefined), shortestSpinMs);
    return () => clearTimeout(timer);
  }, [heldSince]);

  return isBusy || heldSince ? <CircleLoader size={spinnerSize} /> : children;
}

interface CompleteButtonProps {
  label: string;
  icon?: ReactNode;
  isBlocked: boolean;
  secondary?: boolean;
  completeCall: () => void;
}

/** Acts once. It works again when the attempt is over and the agent is still here, as after a refusal. */
export function CompleteButton({ label, icon, isBlocked, secondary, completeCall }: CompleteButtonProps) {
  const isBusy = useAppSelector(selectIsShowSpinner);
  const [isRequested, setIsRequested] = useState(false);
  const isRunning = isBusy || isRequested;

  useEffect(() => {
    if (!isBusy) setIsRequested(false);
  }, [isBusy]);

  function complete() {
    if (isRunning) return;
    setIsRequested(true);
    completeCall();
  }

  return (
    <LargeButton
      id="complete-call-transfer"
      className={styles.completeButton}
      qa={isBlocked ? 'disabled' : 'enabled'}
      withIcon
      secondary={secondary}
      disabled={isBlocked}
      // Not `disabled` while it runs: that would drop the keyboard's focus.
      aria-disabled={isBlocked || isRunning}
      aria-busy={isRunning}
      onClick={complete}
    >
      <SpinnerContainer spinnerSize={16}>{icon}</SpinnerContainer>
      {label}
    </LargeButton>
  );
}
