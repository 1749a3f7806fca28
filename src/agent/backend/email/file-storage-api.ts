/*
 * Sends a file to the location that its slot names and turns the request's callbacks into an async
 * generator of progress events. Requests are kept in the shared map `running` under their
 * attachment id until they end, so that abortUpload can find them. Success and failure show only
 * when the generator is read.
 */
import type { AttachmentUploadSlot } from '#shared/contact-center/email';

export interface UploadProgress {
  loaded: number;
  total: number;
}

/** Keeps no queue: a slow reader gets the latest event. */
export class UploadProgressEmitter {
  value?: UploadProgress;
  private isCompleted = false;
  private failure?: { reason: unknown };
  private wakeReader?: () => void;

  next(event: UploadProgress): void {
    this.value = event;
    if (event.loaded === event.total) this.isCompleted = true;
    this.wakeReader?.();
  }

  error(reason: unknown): void {
    this.failure = { reason };
    this.complete();
  }

  complete(): void {
    this.isCompleted = true;
    this.wakeReader?.();
  }

  /**
   * The failure is checked first, so it overrides unread progress. The value is checked before
   * completion, so the last event is still delivered. Events are compared by identity, so each
   * must be a new object.
   */
  async *read(): AsyncGenerator<UploadProgress, void> {
    for (let last: UploadProgress | undefined; ; ) {
      if (this.failure) throw this.failure.reason;
      if (this.value && this.value !== last) {
        last = this.value;
        yield last;
      } else if (this.isCompleted) return;
      else
        await new Promise<void>((resolve) => {
          this.wakeReader = resolve;
        });
    }
  }
}

export interface AttachmentUpload {
  attachmentId: string;
  /** Reaches the total only once the storage has taken the file. */
  progress: AsyncGenerator<UploadProgress, void>;
}

const running = new Map<string, XMLHttpRequest>();

export const EmailFileStorageApi = {
  uploadFile(file: File, { attachmentId, put }: AttachmentUploadSlot): AttachmentUpload {
    const emitter = new UploadProgressEmitter();
    const request = new XMLHttpRequest();
    request.open('POST', put.location);
    for (const { name, value } of put.headers) request.setRequestHeader(name, value);

    request.upload.onprogress = ({ loaded, total }) => {
      // An event with loaded equal to total would complete the reader before the storage has
      // answered, so onload sends that one.
      if (loaded < total) emitter.next({ loaded, total });
    };
    // An abort ends the generator without an error and without reaching the total.
    request.onabort = () => emitter.complete();
    request.onerror = () => emitter.error(request);
    request.onload = () => {
      // Without earlier progress the total is taken as 1, and the upload ends at 1 of 1.
      const total = emitter.value?.total ?? 1;
      if (request.status >= 200 && request.status < 300) emitter.next({ loaded: total, total });
      else emitter.error(request);
    };
    request.onloadend = () => running.delete(attachmentId);
    running.set(attachmentId, request);

    const form = new FormData();
    form.append('file', file);
    request.send(form);
    return { attachmentId, progress: emitter.read() };
  },

  abortUpload(attachmentId: string): void {
    running.get(attachmentId)?.abort();
  },
};
