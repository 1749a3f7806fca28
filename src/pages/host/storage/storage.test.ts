import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import type { StorageEntry } from '#shared/channels/types';
import { HostStage } from '../../testing/host-stage';
import { StorageRestoreInitializer } from './storage-restore-initializer';
import { StorageService } from './storage-service';

describe('the page storage', () => {
  it('mirrors its writes in the main process', () => {
    const { bridge } = new HostStage();
    const storage = TestBed.inject(StorageService);
    storage.set('count', 1);
    storage.patch<number>('count', (count = 0) => count + 1);
    expect(storage.get('count')).toBe(2);
    storage.remove('count');

    expect(storage.get('count')).toBeUndefined();
    expect(bridge.sent).toEqual([
      ['storage:setItem', 'count', '1'],
      ['storage:setItem', 'count', '2'],
      ['storage:removeItem', 'count'],
    ]);
  });

  it.each([
    ['nothing', undefined, 0],
    ['a value without JSON form', 1n, 1],
    ['more than fits', 'x'.repeat(6_000_000), 1],
  ])('keeps the old value in both copies when given %s', (_name, value, errors) => {
    const { bridge } = new HostStage();
    localStorage.setItem('key', '"old"');
    TestBed.inject(StorageService).set('key', value);

    expect(localStorage.getItem('key')).toBe('"old"');
    expect(bridge.sent).toEqual([]);
    expect(bridge.logger.error.mock.calls.length).toBe(errors);
  });

  it("is replaced by the main process's copy", async () => {
    const { bridge } = new HostStage();
    localStorage.setItem('unmirrored', '1');
    bridge.handle('storage:backup', (): StorageEntry[] => [['language', '"de-DE"']]);
    await TestBed.inject(StorageRestoreInitializer).initialize();

    expect({ ...localStorage }).toEqual({ language: '"de-DE"' });
  });

  it('seeds an empty copy, plain texts as JSON', async () => {
    const { bridge } = new HostStage();
    localStorage.setItem('plain', 'hello');
    bridge.handle('storage:backup', () => []);
    await TestBed.inject(StorageRestoreInitializer).initialize();

    expect(bridge.sentOn('storage:setItems')).toEqual([[[['plain', '"hello"']]]]);
    expect(TestBed.inject(StorageService).get('plain')).toBe('hello');
  });
});
