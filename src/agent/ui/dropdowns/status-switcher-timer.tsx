import { css } from '@emotion/css';
import { selectIsStatusTimerActive, selectStatusTimer, useAppSelector } from '../../state';
import { formatClock } from '../format/durations';
import { colours } from '../theme/colours';

const timer = css({ color: colours.text.muted, fontVariantNumeric: 'tabular-nums' });

/** The time spent in the current status. The store counts from 1. */
export function StatusSwitcherTimer() {
  const isActive = useAppSelector(selectIsStatusTimerActive);
  const seconds = useAppSelector((state) => selectStatusTimer(state).seconds);
  if (!isActive) return null;
  return (
    <span id="status-switcher-timer" className={timer}>
      {formatClock(seconds - 1)}
    </span>
  );
}
