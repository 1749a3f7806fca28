import { TestBed } from '@angular/core/testing';
import { TranslocoService } from '@jsverse/transloco';
import { describe, expect, it, vi } from 'vitest';
import { collect, HostStage } from '../../testing/host-stage';
import { ToastNotificationService } from '../notifications/toast-notification-service';
import { ClipboardService } from './clipboard-service';

describe('copying', () => {
  const success = { content: 'COPIED', type: 'default', ttl: 3000 };
  const failure = { content: 'FAILED', type: 'red', ttl: 8000 };

  it.each([
    ['a text', 'hello', true, ['text/plain'], success],
    ['typed content', { 'text/html': new Blob(['<b>']), 'text/plain': '' }, true, ['text/html'], success],
    ['nothing', '', true, [], failure],
    ['without permission', 'hello', false, [], failure],
  ])('%s', async (_name, content, allowed, types, toast) => {
    new HostStage({ provide: TranslocoService, useValue: { translate: (key: string) => key.toUpperCase() } });
    const copied: Blob[] = [];
    vi.stubGlobal('ClipboardItem', Object);
    const write = async ([item]: Record<string, Blob>[]) => {
      if (!allowed) throw new Error('Not allowed');
      copied.push(...Object.values(item ?? {}));
    };
    vi.stubGlobal('navigator', { clipboard: { write } });
    const result = await TestBed.inject(ClipboardService).copyToClipboard(content, {
      toast: { successTranslationKey: 'copied', errorTranslationKey: 'failed' },
    });

    expect(result.isSuccessful).toBe(toast === success);
    expect(copied.map(({ type }) => type)).toEqual(types);
    expect(collect(TestBed.inject(ToastNotificationService).toasts$)).toMatchObject([[toast]]);
  });
});
