import { css } from '@emotion/css';
import { selectIsStatusTimerActive, selectStatusTimer, useAppSelector } from '../../state';
import { formatClock } from '../format/durations';
import { colours } from '../theme/colours';

const timer = css({ color: colours.text.muted, fontVariantNumeric: 'tabular-nums', display: 'block', flex: 'none' });

// A box of fixed size is laid out by itself. Otherwise each second would lay out the whole window.
const digits = css({ display: 'block', height: 20, contain: 'strict' });

/** The time spent in the current status. The store counts from 1. */
export function StatusSwitcherTimer() {
  const isActive = useAppSelector(selectIsStatusTimerActive);
  const seconds = useAppSelector((state) => selectStatusTimer(state).seconds);
  if (!isActive) return null;
  const clock = formatClock(seconds - 1);
  return (
    <span id="status-switcher-timer" className={timer}>
      <span className={digits} style={{ width: `${clock.replace(/:/g, '').length * 1.2}ch` }}>
        {clock}
      </span>
    </span>
  );
}
