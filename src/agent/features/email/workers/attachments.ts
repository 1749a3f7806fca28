/*
 * Carries the files of a draft to the service, follows their progress and removes them again. An
 * upload has two phases: the service first gives the file an id, then progress steps come in until
 * the file is there or fails. The list item in the store shows each phase, and its `listItemId`
 * identifies it while the service id is still unknown. The draft may change during a wait, so
 * progress, retry entries and lost slots are recorded only while it is still the current one.
 */
import { all, call, put } from 'typed-redux-saga';
import { type AttachmentUpload, emailService, isRefusal, mayBeRepeated } from '../../../backend';
import {
  type AttachmentListItem,
  AttachmentUploadState,
  type EmailAttachment,
  isFileTooLarge,
  type UploadInfo,
} from '../../../model';
import { emailActions } from '../../../state';
import { isCurrentDraft } from './draft-changes';
import { type DraftKind, draftOf } from './draft-kinds';
import { emailLanguageStrings, messageOf, reportEmailActionError } from './reports';

const attachmentIdOf = ({ uploadInfo, attachmentId }: AttachmentListItem) => uploadInfo.attachmentId ?? attachmentId;

const show = (kind: DraftKind, { listItemId }: AttachmentListItem, uploadInfo: UploadInfo) =>
  put(kind.updateAttachment({ listItemId, uploadInfo }));

const markAttachmentFailed = (
  kind: DraftKind,
  item: AttachmentListItem,
  attachmentId: string | undefined,
  error?: string,
) =>
  show(kind, item, {
    attachmentId,
    type: AttachmentUploadState.Failed,
    loadedPercent: 0,
    error: error ?? `${item.fileInfo.fullFileName} not uploaded.`,
  });

/** A send waits for such work: until it ends, the service may hold a file that the agent has removed. */
function* holdingBackTheSend<Effect, Result>(work: Generator<Effect, Result>) {
  // Each piece of work has an id of its own, so overlapping ones can be told apart when one of
  // them ends.
  const id = crypto.randomUUID();
  yield* put(emailActions.attachmentWorkStarted(id));
  // `finally` also runs on failure and cancellation; otherwise the end would go unreported and the
  // send would keep waiting.
  try {
    return yield* work;
  } finally {
    yield* put(emailActions.attachmentWorkEnded(id));
  }
}

function* deleteOnService(kind: DraftKind, draftId: string, item: AttachmentListItem, attachmentId: string) {
  try {
    yield* call(emailService.deleteAttachment, draftId, attachmentId);
  } catch (error) {
    const description = `Delete attachment ${attachmentId} is failed`;
    yield* put(
      emailActions.setEmailActionError({ entityId: attachmentId, actionName: 'Delete attachment', description, error }),
    );
    // Under an id of its own: the list item may be uploaded anew meanwhile.
    const kept = { ...item, listItemId: attachmentId, uploadInfo: { ...item.uploadInfo, attachmentId } };
    // Once the draft has changed, the failure is only reported: a retry entry would belong to a
    // draft that is no longer the current one.
    if (yield* isCurrentDraft(kind, draftId)) yield* put(emailActions.addAttachmentForRetry(kept));
  }
}

function* followUpload(kind: DraftKind, draftId: string, item: AttachmentListItem, upload: AttachmentUpload) {
  const { attachmentId, progress } = upload;
  try {
    // A plain generator can't use `for await`, so the iterator is advanced by hand, one promise
    // for each step.
    for (let step = yield* call(() => progress.next()); !step.done; step = yield* call(() => progress.next())) {
      if (!(yield* isCurrentDraft(kind, draftId))) return;
      // Rounded down so that `Uploaded` needs all the bytes: 999 of 1000 gives 99, not 100.
      const loadedPercent = Math.floor((step.value.loaded / step.value.total) * 100);
      const type = loadedPercent === 100 ? AttachmentUploadState.Uploaded : AttachmentUploadState.Uploading;
      yield* show(kind, item, { attachmentId, type, loadedPercent });
    }
  } catch (error) {
    yield* markAttachmentFailed(kind, item, attachmentId, messageOf(error));
    yield* holdingBackTheSend(deleteOnService(kind, draftId, item, attachmentId));
  } finally {
    emailService.abortUpload(attachmentId);
  }
}

/** The service may hold one that the list doesn't know. */
function* noteLostSlot(kind: DraftKind, draftId: string) {
  if (yield* isCurrentDraft(kind, draftId)) yield* put(emailActions.attachmentSlotLost());
}

/**
 * Returns the upload only if the service took the file and the item is still listed; otherwise the
 * result is undefined and no progress is followed.
 */
function* startUpload(kind: DraftKind, draftId: string, item: AttachmentListItem, file: File) {
  const { size, mimeType = 'application/octet-stream', fullFileName } = item.fileInfo;
  try {
    yield* show(kind, item, { type: AttachmentUploadState.Unknown, loadedPercent: 0 });
    const descriptor = { contentLength: size, contentType: mimeType, resourceName: fullFileName };
    const sentAt = performance.now();
    const result = yield* call(emailService.uploadAttachment, draftId, descriptor, file);
    if (mayBeRepeated(sentAt)) yield* noteLostSlot(kind, draftId);
    if ('invalid' in result)
      return void (yield* markAttachmentFailed(kind, item, attachmentIdOf(item), result.errorMessages?.[0]));

    const { attachmentId } = result;
    // The agent may have removed the item during the request, before this new id was known, so the
    // file has to be deleted here.
    const isStillWanted = (yield* draftOf(kind)).attachments.some(({ listItemId }) => listItemId === item.listItemId);
    if (!isStillWanted) return yield* deleteOnService(kind, draftId, item, attachmentId);
    yield* show(kind, item, { attachmentId, type: AttachmentUploadState.Uploading, loadedPercent: 0 });
    return result;
  } catch (error) {
    // After a refusal no slot is assumed. After another failure, such as a lost answer, the
    // service may already have made one.
    if (!isRefusal(error)) yield* noteLostSlot(kind, draftId);
    yield* markAttachmentFailed(kind, item, attachmentIdOf(item), messageOf(error));
  }
}

/** What the service holds and the list doesn't: no send would get past a slot that stays empty. */
export function* removeLostSlots(kind: DraftKind) {
  const { draftId = '', attachments } = yield* draftOf(kind);
  const listed = attachments.map(attachmentIdOf);
  try {
    for (const id of yield* call(emailService.getAttachmentIds, draftId))
      if (!listed.includes(id)) yield* call(emailService.deleteAttachment, draftId, id);
  } catch {
    // The first failure stops the loop and notes the loss again, so the remaining slots aren't
    // forgotten.
    yield* put(emailActions.attachmentSlotLost());
  }
}

function* uploadDraftAttachment(kind: DraftKind, draftId: string, item: AttachmentListItem) {
  if (isFileTooLarge(item.fileInfo.size)) {
    // This action also sets off `deleteDraftAttachment` through its watcher.
    yield* put(kind.removeAttachment(item));
    const record = {
      entityId: attachmentIdOf(item),
      actionName: 'Upload attachment',
      description: 'Uploading attachment is failed',
    };
    return yield* reportEmailActionError(record, (yield* emailLanguageStrings()).fileMustBeSmaller);
  }
  // The send is held back until the service has answered with an id; the transfer that follows
  // runs outside the hold. An item without its original file is skipped.
  const upload = item.originalFile && (yield* holdingBackTheSend(startUpload(kind, draftId, item, item.originalFile)));
  if (upload) yield* followUpload(kind, draftId, item, upload);
}

export function* uploadDraftAttachments(kind: DraftKind, items: AttachmentListItem[]) {
  const { draftId } = yield* draftOf(kind);
  if (draftId) yield* all(items.map((item) => call(uploadDraftAttachment, kind, draftId, item)));
}

export function* deleteDraftAttachment(kind: DraftKind, item: AttachmentListItem) {
  const { draftId } = yield* draftOf(kind);
  const attachmentId = attachmentIdOf(item);
  if (draftId && attachmentId) {
    // Comes before the deletion, as a new failure there adds the entry again.
    yield* put(emailActions.removeAttachmentFromRetry(attachmentId));
    yield* holdingBackTheSend(deleteOnService(kind, draftId, item, attachmentId));
  }
  yield* put(emailActions.retryAttachmentsCompleted());
}

export function* downloadAttachment(attachment: EmailAttachment) {
  try {
    yield* call(emailService.downloadAttachment, attachment);
  } catch (error) {
    const description = 'Failed to download attachment';
    yield* reportEmailActionError({
      entityId: attachment.fileName,
      actionName: 'Download attachment',
      description,
      error,
    });
  }
  // Dispatched after a failure too: it marks the end of the download, not its success.
  yield* put(emailActions.downloadAttachmentCompleted(attachment));
}
