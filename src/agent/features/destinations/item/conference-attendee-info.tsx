/*
 * Shows a conference attendee as an optional name line above a line with the number and the queue.
 * The display options decide which of these parts appear.
 */
import { cx } from '@emotion/css';
import type { Destination } from '../../../model';
import { useLocalizedStrings } from '../../../ui';
import { conferenceAttendeeStrings } from './item.strings';
import * as styles from './item.styles';

/**
 * The two extra fields mark the original caller and supply a text for when the attendee has no
 * name.
 */
export interface Attendee extends Destination {
  isOriginalCaller?: boolean;
  originalCallerDisplayNumber?: string;
}

export interface AttendeeDisplay {
  /** The number stands for the name. */
  hideName?: boolean;
  hideNumber?: boolean;
  queue?: string;
}

/**
 * The second line leaves out empty parts before joining: number '123' and queue 'Sales' give '123
 * | Sales', and with hideNumber just 'Sales'.
 */
export function ConferenceAttendeeInfo({
  attendee,
  queue,
  hideName,
  hideNumber,
}: AttendeeDisplay & { attendee: Attendee }) {
  const { strings } = useLocalizedStrings(conferenceAttendeeStrings);
  const { name, number, isOriginalCaller, originalCallerDisplayNumber } = attendee;
  // The original caller keeps the name line even with hideName. Where that line is missing, the
  // number line takes over the style of a name.
  const showsName = isOriginalCaller || !hideName;
  return (
    <div
      id="conference-attendee-container"
      className={styles.text}
      data-qa={isOriginalCaller ? 'original-caller' : 'conference-attendee'}
    >
      {showsName && (
        <span className={cx('strell-truncate', styles.name)} data-qa="primary-info">
          <bdi>{name || originalCallerDisplayNumber}</bdi>
          {isOriginalCaller && <span className="strell-muted"> {strings.originalCallerCallee}</span>}
        </span>
      )}
      <span className={cx('strell-truncate', showsName ? 'strell-muted' : styles.name)} data-qa="secondary-info">
        {[!hideNumber && number, queue].filter(Boolean).join(' | ')}
      </span>
    </div>
  );
}
