/*
 * Renders a queue's name behind an icon, either as one truncated row or as a block clamped to
 * several lines. The icon's accessible name comes from the localized strings, and the full queue
 * text is repeated in `title` so that a cut-off name can still be read on hover.
 */
import { css, cx } from '@emotion/css';
import { StrellIcon } from '#kit/react/icon';
import { colours } from '../theme/colours';
import { useLocalizedStrings } from '../use-strings';
import { queueLabelStrings } from './queue-label.strings';

interface QueueLabelProps {
  id: string;
  queue?: string;
  numberOfLines?: number;
  className?: string;
}

const label = css({ minWidth: 0, color: colours.text.muted, '& > svg': { marginRight: 4 } });
const row = css({ display: 'flex', alignItems: 'center' });
const lines = css({
  display: '-webkit-inline-box',
  WebkitBoxOrient: 'vertical',
  overflow: 'hidden',
  overflowWrap: 'anywhere',
});

export function QueueLabel({ id, queue, numberOfLines = 1, className }: QueueLabelProps) {
  const { strings } = useLocalizedStrings(queueLabelStrings);
  const icon = <StrellIcon type="ic-queue-16" ariaLabel={strings.queue} />;

  // Clamping depends on the `-webkit-inline-box` display in `lines`, which the flex row cannot
  // offer. With 3 lines the clamp is 3 and the height is capped at 60 pixels.
  if (numberOfLines > 1) {
    return (
      <span
        id={`${id}-container`}
        className={cx(label, lines, className)}
        style={{ WebkitLineClamp: numberOfLines, maxHeight: 20 * numberOfLines }}
        title={queue}
      >
        {icon}
        {queue}
      </span>
    );
  }
  return (
    <div id={`${id}-container`} className={cx(label, row, className)}>
      {icon}
      <span id={id} className="strell-truncate" data-qa="queue" title={queue}>
        {queue}
      </span>
    </div>
  );
}
