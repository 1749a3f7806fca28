/*
 * Shows the attachments of an outgoing e-mail as tiles and turns chosen files into new list items.
 * The attachments belong to the owner: they come in as props, and adding, removing and retrying go
 * out through callbacks. What a tile shows follows from its `uploadInfo`, which the owner has to
 * replace as the upload goes on. Only the focus and the scroll position are handled here, and the
 * focus moves before a callback can take away the button that had it.
 */
import { type Ref, useEffect, useRef, useState } from 'react';
import { StrellIconButton } from '#kit/react/button';
import { StrellTooltip } from '#kit/react/tooltip';
import { type AttachmentListItem, AttachmentUploadState } from '../../../model';
import { useEmailTranslations } from '../texts';
import * as styles from './attachments.styles';
import { DEFAULT_MIME_TYPE, fileIconForMimeType } from './file-icons';
import { FileIcon, FileSize, TruncatedFileName } from './file-parts';

/**
 * `focusTile` looks the buttons up by this value, so it relies on the button writing its
 * `qaIdentifier` to `data-qa`.
 */
const removeButton = 'upload-attachment-remove-button';

/**
 * A stroke of 12 on a radius of 6 reaches from the centre to 12, so the dash draws a slice of a
 * full disc. With a path length of 100, dashes are percentages: 25 gives `25 100`, a quarter. At
 * 0, or without a percentage, only the dark veil is seen.
 */
function UploadProgressIndicator({ percentage = 0, name }: { percentage?: number; name: string }) {
  return (
    <div
      className={`uploading-indicator ${styles.uploading}`}
      role="progressbar"
      aria-label={name}
      aria-valuenow={percentage}
    >
      {percentage > 0 && (
        <svg width={24} height={24} aria-hidden="true">
          <circle
            cx={12}
            cy={12}
            r={6}
            fill="none"
            stroke="white"
            strokeWidth={12}
            pathLength={100}
            strokeDasharray={`${Math.min(percentage, 100)} 100`}
          />
        </svg>
      )}
    </div>
  );
}

interface UploadAttachmentItemProps {
  attachment: AttachmentListItem;
  onRemove(): void;
  onRetry(): void;
}

/**
 * A failed upload has a warning icon and its error as tooltip; an uploaded one is plain; in any
 * other state the progress veil lies over the tile. The remove button is there in all of them.
 */
function UploadAttachmentItem({ attachment: { fileInfo, uploadInfo }, onRemove, onRetry }: UploadAttachmentItemProps) {
  const { translations } = useEmailTranslations();
  // Over a button, the tile's tooltip is off, so that it does not compete with the button's own.
  // Pointer-over events bubble, so each move between the tile's parts sets this anew; `closest`
  // also finds the button from the icon inside it.
  const [isOverButton, setIsOverButton] = useState(false);
  const { fullFileName } = fileInfo;
  const hasFailed = uploadInfo.type === AttachmentUploadState.Failed;
  // Such a file cannot be retried, and a message takes the place of its size.
  const isUnsafe = hasFailed && Boolean(uploadInfo.securityIssue);
  const warning = isUnsafe ? 'ic-shield-warning-24' : 'ic-circle-warning-24';

  return (
    <StrellTooltip
      content={(hasFailed && uploadInfo.error) || fullFileName}
      maxWidth={300}
      disableTooltip={isOverButton}
    >
      <li
        className={`${styles.tile} ${hasFailed ? 'invalid' : ''}`}
        style={{ width: 188 }}
        data-qa="upload-attachment"
        onPointerOver={({ target }) => setIsOverButton((target as Element).closest('button') !== null)}
      >
        <StrellIconButton
          className={`${styles.shownOnApproach} ${styles.remove}`}
          qaIdentifier={removeButton}
          icon="ic-close-tiny-16"
          type="tertiary"
          size="tiny"
          ariaLabel={`${translations.DeleteAttachment} ${fullFileName}`}
          onClick={onRemove}
        />
        {hasFailed && (
          <span className="strell-sr-only" role="alert">
            {uploadInfo.error}
          </span>
        )}
        <FileIcon fileIconType={hasFailed ? warning : fileIconForMimeType(fileInfo.mimeType)} />
        <div className={`file-info ${styles.info}`}>
          <TruncatedFileName text={fullFileName} disableTooltip />
          {isUnsafe ? (
            <span className="error-message strell-caption">{translations.FileIsNotSecured}</span>
          ) : (
            <FileSize sizeInBytes={fileInfo.size} />
          )}
        </div>
        {hasFailed && !isUnsafe && (
          <StrellTooltip content={translations.Retry}>
            <StrellIconButton
              className={styles.shownOnApproach}
              qaIdentifier="upload-attachment-retry-button"
              icon="ic-update-sync-16"
              type="tertiary"
              style="neutral"
              size="tiny"
              ariaLabel={`${translations.Retry} ${fullFileName}`}
              onClick={onRetry}
            />
          </StrellTooltip>
        )}
        {!hasFailed && uploadInfo.type !== AttachmentUploadState.Uploaded && (
          <UploadProgressIndicator percentage={uploadInfo.loadedPercent} name={fullFileName} />
        )}
      </li>
    </StrellTooltip>
  );
}

interface UploadAttachmentListProps {
  attachments: AttachmentListItem[];
  onRemoveAttachment(item: AttachmentListItem): void;
  onRetryAttachment(item: AttachmentListItem): void;
  /**
   * Called when the only tile is removed, as no button is left to take the focus.
   */
  focusEditor(): void;
}

export function UploadAttachmentList({
  attachments,
  onRemoveAttachment,
  onRetryAttachment,
  focusEditor,
}: UploadAttachmentListProps) {
  const list = useRef<HTMLUListElement>(null);
  // Starts at the first count, so a list that opens with attachments is not scrolled.
  const formerCount = useRef(attachments.length);
  // Scrolls to the end only when the list has grown; after a removal it stays where it is. The
  // count is also kept while the list is empty, so the first file added then counts as growth.
  useEffect(() => {
    if (list.current && attachments.length > formerCount.current) list.current.scrollTop = list.current.scrollHeight;
    formerCount.current = attachments.length;
  }, [attachments.length]);
  // Has to come after the hooks, which React needs in the same order at each render.
  if (attachments.length === 0) return null;

  // Each tile has one remove button, so the index of an attachment is also that of its button. An
  // index beyond the last does nothing.
  const focusTile = (index: number) =>
    list.current?.querySelectorAll<HTMLElement>(`[data-qa="${removeButton}"]`)[index]?.focus();

  return (
    <ul ref={list} className={`${styles.wrapping} ${styles.outgoing}`} data-qa="upload-attachment-list">
      {attachments.map((item, index) => (
        <UploadAttachmentItem
          key={item.listItemId}
          attachment={item}
          onRetry={() => {
            // The retry button goes once the upload is no longer failed, so the focus moves to the
            // remove button of the same tile.
            focusTile(index);
            onRetryAttachment(item);
          }}
          onRemove={() => {
            // The indexes are those before the removal. Of three tiles, removing the last (2)
            // focuses 1; removing the first (0) focuses 1 too, which then becomes the first.
            if (attachments.length === 1) focusEditor();
            else focusTile(index > 0 ? index - 1 : 1);
            onRemoveAttachment(item);
          }}
        />
      ))}
    </ul>
  );
}

/**
 * The random id is the React key, so the same file chosen twice makes two separate items. Browsers
 * leave `type` empty for files they do not know, hence the default.
 */
function toListItem(file: File): AttachmentListItem {
  return {
    listItemId: crypto.randomUUID(),
    fileInfo: { name: file.name, fullFileName: file.name, size: file.size, mimeType: file.type || DEFAULT_MIME_TYPE },
    originalFile: file,
    uploadInfo: { type: AttachmentUploadState.Unknown, loadedPercent: 0 },
  };
}

/** Its owner opens the file dialog by clicking it. */
export function AttachmentFileInput({
  ref,
  onFilesAdded,
}: {
  ref: Ref<HTMLInputElement>;
  onFilesAdded(items: AttachmentListItem[]): void;
}) {
  return (
    <input
      ref={ref}
      type="file"
      multiple
      hidden
      data-qa="file-input"
      onChange={({ currentTarget: input }) => {
        // The files are copied into an array first, because resetting the value empties the
        // input's own list.
        if (input.files?.length) onFilesAdded([...input.files].map(toListItem));
        // Or choosing the same file again would be no change.
        input.value = '';
      }}
    />
  );
}
