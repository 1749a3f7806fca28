import { Injectable, inject } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import { LoggerService } from '#shared/logging/logger-service';
import { newGuid } from '#shared/values/new-guid';
import { ToastNotificationService } from '../notifications/toast-notification-service';

/** A text, or the content by MIME type. */
export type ClipboardContent = string | Record<string, Blob | string | undefined>;

export interface CopyOptions {
  /** Names what is copied, for the log. */
  initiator?: string;
  toast?: { successTranslationKey: string; errorTranslationKey: string };
}

export interface CopyResult {
  isSuccessful: boolean;
  error?: unknown;
}

@Injectable({ providedIn: 'root' })
export class ClipboardService {
  private readonly logger = inject(LoggerService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly translations = inject(TranslocoService);

  /** Never rejects. */
  async copyToClipboard(content: ClipboardContent, { initiator, toast }: CopyOptions = {}): Promise<CopyResult> {
    const result = await write(content);
    if (initiator) {
      if (result.isSuccessful) this.logger.info(`${initiator} successfully copied to clipboard`);
      else this.logger.error(`${initiator} copy to clipboard failed`, { error: result.error });
    }
    if (toast) {
      this.toasts.addAlways(
        result.isSuccessful
          ? {
              id: newGuid(),
              content: this.translations.translate(toast.successTranslationKey),
              type: 'default',
              ttl: 3000,
            }
          : { id: newGuid(), content: this.translations.translate(toast.errorTranslationKey), type: 'red', ttl: 8000 },
      );
    }
    return result;
  }
}

async function write(content: ClipboardContent): Promise<CopyResult> {
  try {
    const blobs = Object.entries(typeof content === 'string' ? { 'text/plain': content } : content).flatMap(
      ([type, value]) => (value ? [[type, asBlob(value, type)] as const] : []),
    );
    if (blobs.length === 0) return { isSuccessful: false, error: 'No blobs could be used for copying' };
    await navigator.clipboard.write([new ClipboardItem(Object.fromEntries(blobs))]);
    return { isSuccessful: true };
  } catch (error) {
    return { isSuccessful: false, error };
  }
}

function asBlob(value: Blob | string, type: string): Blob {
  return value instanceof Blob && value.type === type ? value : new Blob([value], { type });
}
