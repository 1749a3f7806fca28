/*
 * Draws a small coloured shape for one person's presence. The status is read from the store by the
 * destination's key, translated into one of the kit's looks, and that look supplies the fill and
 * path of the SVG.
 */
import { presenceLooks, type StrellPresenceState } from '#kit/presence';
import { selectPresenceByKey, useAppSelector } from '../../../state';
import * as styles from './item.styles';

const statusesByLook: Partial<Record<StrellPresenceState, string[]>> = {
  online: ['online', 'agent_available'],
  away: ['away', 'onbreak'],
  busy: ['busy', 'agent_busy', 'screenSharing', 'onPhone', 'agent_oncall', 'inMeeting'],
  'do-not-disturb': ['dnd'],
};

const looks = Object.keys(statusesByLook) as StrellPresenceState[];

/** Lies at the lower right corner of its positioned parent. `imUserId` is a destination's key. */
export function PresenceBadge({ imUserId }: { imUserId: string }) {
  const status = useAppSelector((state) => selectPresenceByKey(state, imUserId).status);
  // Statuses are compared exactly, including case: 'onPhone' gives the busy look. One that is in
  // no list, or is missing, falls back to 'offline'.
  const { colour, shape } = presenceLooks[looks.find((look) => statusesByLook[look]?.includes(status)) ?? 'offline'];
  return (
    <div className={styles.badge} data-testid="presence-status" data-status={status}>
      <svg width={12} height={12} viewBox="0 0 12 12" fill={colour} fillRule="evenodd" aria-hidden="true">
        <path d={shape} />
      </svg>
    </div>
  );
}
