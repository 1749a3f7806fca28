/*
 * Shows the attachments of an email as tiles, under a line that counts them. The list hands
 * `onDownload` to each tile, and a tile finds out from the store whether its own file is being
 * downloaded and whether the connection is in error.
 */
import { StrellIconButton } from '#kit/react/button';
import { StrellTooltip } from '#kit/react/tooltip';
import type { EmailAttachment } from '../../../model';
import { selectIsConnectionError, useAppSelector } from '../../../state';
import { useEmailTranslations } from '../texts';
import * as styles from './attachments.styles';
import { fileIconForMimeType } from './file-icons';
import { FileIcon, FileSize, TruncatedFileName } from './file-parts';

type OnDownload = { onDownload(attachment: EmailAttachment): void };

function AttachmentView({ attachment, onDownload }: { attachment: EmailAttachment } & OnDownload) {
  const { translations } = useEmailTranslations();
  const { attachmentId, fileName, mimeType, size } = attachment;
  // Compares ids and not file names, so two attachments of the same name show their progress
  // separately.
  const isDownloading = useAppSelector(({ email }) =>
    email.attachmentsDownloading.some(({ entityId }) => entityId === attachmentId),
  );
  // While the download runs, `isDownloading ||` keeps a further click from starting it again, even
  // if the button still passes clicks on. The file name in the button's label tells the otherwise
  // equal buttons apart for a screen reader.
  return (
    <li className={styles.tile} style={{ width: 262 }} data-qa="attachment-view">
      <FileIcon fileIconType={fileIconForMimeType(mimeType)} />
      <div className={styles.info} autotest-selector="attachment-info">
        <TruncatedFileName text={fileName} />
        <FileSize sizeInBytes={size} />
      </div>
      <StrellTooltip content={translations.Download}>
        <StrellIconButton
          qaIdentifier="attachment-download-button"
          icon="ic-download-16"
          type="tertiary"
          style="neutral"
          ariaLabel={`${translations.DownloadAttachment} ${fileName}`}
          loading={isDownloading}
          disabled={useAppSelector(selectIsConnectionError)}
          onClick={() => isDownloading || onDownload(attachment)}
        />
      </StrellTooltip>
    </li>
  );
}

export function AttachmentList({ attachments, onDownload }: { attachments: EmailAttachment[] } & OnDownload) {
  const { translations } = useEmailTranslations();
  // None renders nothing at all, not even an empty frame. One has a text of its own, and from two
  // on the number is put into the plural text, so three files give `count` 3.
  const count = attachments.length;
  if (count === 0) return null;
  return (
    <div className={styles.received} data-qa="attachments-list">
      <div className="strell-muted" data-qa="attachments-counter">
        {count > 1 ? translations.formatString(translations.Attachments, { count }) : translations.OneAttachment}
      </div>
      <ul className={styles.wrapping}>
        {attachments.map((attachment) => (
          <AttachmentView key={attachment.attachmentId} attachment={attachment} onDownload={onDownload} />
        ))}
      </ul>
    </div>
  );
}
