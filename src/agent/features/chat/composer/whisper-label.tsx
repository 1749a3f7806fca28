/*
 * Marks something as a whisper with an icon and, unless only the icon is wanted, the word beside
 * it.
 */
import { css, cx } from '@emotion/css';
import { StrellIcon } from '#kit/react/icon';
import { useLocalizedStrings } from '../../../ui';
import { whisperLabelStrings } from './composer.strings';

const label = css({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  color: 'var(--violet-8)',
  fontStyle: 'italic',
  '& > svg': { width: 15, height: 15, color: 'var(--violet-7)' },
});
/**
 * The negative margin makes up for part of the textarea's own padding below the label.
 */
const inTextArea = css({ padding: '8px 12px 0', marginBottom: -6 });

export function WhisperLabel({
  id = '',
  isTextArea,
  iconOnly,
}: {
  /**
   * Goes only into the test id; the element's id is fixed.
   */
  id?: string;
  isTextArea?: boolean;
  /**
   * The word then moves into the tooltip.
   */
  iconOnly?: boolean;
}) {
  const { strings } = useLocalizedStrings(whisperLabelStrings);
  return (
    <div
      id="whisper-label"
      className={cx(label, isTextArea && inTextArea)}
      title={iconOnly ? strings.whisper : undefined}
      data-testid={`whisper-${id}`}
      data-qa="whisper"
    >
      <StrellIcon id="whisper-icon" type="ic-whisper-16" />
      {!iconOnly && strings.whisper}
    </div>
  );
}
