/*
 * Shows a quoted message as a block with a coloured edge, its content cut to one line, and its
 * name and time above it where they are given; the composer passes the content alone.
 */
import { css } from '@emotion/css';
import { DateTime } from 'luxon';
import { getStoredLanguage } from '../../../model';
import { colours } from '../../../ui';

interface QuotedMessageProps {
  id?: string;
  name?: string;
  content: string;
  timestamp?: string;
}

const block = css({ minWidth: 0, marginBottom: 4, paddingLeft: 8, borderLeft: `2px solid ${colours.primary.main}` });
const heading = css({ display: 'flex', gap: 8, color: colours.text.muted, font: 'var(--font-caption)' });

export function QuotedMessage({ id, name, content, timestamp }: QuotedMessageProps) {
  // With the id "q1" the parts become "q1-name" and so on; without one they get no id attribute.
  const idOf = (part: string) => id && `${id}-${part}`;
  const time = timestamp && DateTime.fromISO(timestamp, { locale: getStoredLanguage() }).toFormat('HH:mm a');
  return (
    <div className={block}>
      <div className={heading}>
        <span id={idOf('name')}>{name}</span>
        {time && <span id={idOf('timestamp')}>{time}</span>}
      </div>
      <div id={idOf('content')} className="strell-truncate" dir="auto">
        {content}
      </div>
    </div>
  );
}
