/*
 * The icon, name and size that make up the content of an attachment tile. They hold no state; the
 * class names `icon` and `file-size` are fixed, so that the styles of a surrounding tile can reach
 * them.
 */
import { StrellIcon, type StrellIconType } from '#kit/react/icon';
import { ClippedText } from '../../../ui';
import { useEmailTranslations } from '../texts';
import { formatFileSize } from '../texts/formats';
import * as styles from './attachments.styles';

export function FileIcon({ fileIconType }: { fileIconType: StrellIconType }) {
  return (
    <span className="icon" autotest-selector={fileIconType} data-qa-file-icon={fileIconType}>
      <StrellIcon type={fileIconType} />
    </span>
  );
}

/** The extension stays when the name is cut. */
export function TruncatedFileName({ text, disableTooltip }: { text: string; disableTooltip?: boolean }) {
  // For `report.pdf` this is 7: `report.` can be clipped and `pdf` stays. Only the last dot
  // counts, so `a.tar.gz` keeps `gz`. Without a dot, the whole name can be clipped and the second
  // part is empty.
  const end = text.includes('.') ? text.lastIndexOf('.') + 1 : text.length;
  return (
    <span className={styles.name} autotest-selector="attachment-name">
      <ClippedText whole={disableTooltip ? '' : text} maxWidth={300}>
        {text.slice(0, end)}
      </ClippedText>
      <span className={styles.extension}>{text.slice(end)}</span>
    </span>
  );
}

export function FileSize({ sizeInBytes }: { sizeInBytes: number }) {
  const { translations } = useEmailTranslations();
  return (
    <span className="file-size strell-caption strell-muted" autotest-selector="attachment-size">
      {formatFileSize(sizeInBytes, translations.FileSize)}
    </span>
  );
}
