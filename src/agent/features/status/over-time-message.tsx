/*
 * Renders text in error colours as an assertive alert, so that a screen reader interrupts to read
 * it; the caller supplies the finished wording and the id.
 */
import { css } from '@emotion/css';
import { AriaLive, AriaRole, colours } from '../../ui';

const notice = css({
  padding: '6px 12px',
  borderRadius: 'var(--radius-medium)',
  background: colours.badgeTag.bgError,
  color: 'var(--red-8)',
  fontWeight: 600,
});

export function OverTimeMessage({ id, message }: { id: string; message: string }) {
  return (
    <div id={id} className={`strell-truncate ${notice}`} role={AriaRole.Alert} aria-live={AriaLive.Assertive}>
      {message}
    </div>
  );
}
