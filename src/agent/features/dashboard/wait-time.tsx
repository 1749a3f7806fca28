/*
 * Holds what the table's wait cell and the exceeding card share, so that an exceeded wait looks
 * and sounds the same in both: the error style, the clock with its tooltip, and the spoken form of
 * a wait.
 */
import { css } from '@emotion/css';
import { StrellIcon } from '#kit/react/icon';
import { StrellTooltip } from '#kit/react/tooltip';
import { colours, formatDuration } from '../../ui';

export const exceeding = css({ color: colours.primary.error, fontWeight: 600 });

const clock = css({ display: 'inline-flex', marginRight: 4, verticalAlign: 'text-bottom' });

export function ExceededClock({ tooltip }: { tooltip: string }) {
  return (
    <StrellTooltip content={tooltip}>
      <span className={clock}>
        <StrellIcon type="ic-clock-outline-16" />
      </span>
    </StrellTooltip>
  );
}

/** For screen readers, which take "5m" for metres. */
export function spokenWait(wait: number, secondsWord: string): string {
  // A wait of 0 becomes "0 seconds" in English, with the word passed in by the caller.
  return wait > 0 ? formatDuration(wait) : `0 ${secondsWord}`;
}
