/*
 * Drives the transcripts plugin with messages from the host and checks the life of its single
 * window, from reuse for the same call, through replacement by another call, to the withdrawal of
 * its token.
 */
import { expect, test, vi } from 'vitest';
import { startPlugin } from '../testing/plugin-stage';
import { transcriptsPlugin } from './transcripts-plugin';

vi.mock('#shell', () => import('../testing/fake-windows'));

test('one window shows one call, and has its token until it starts to close', async () => {
  const { hostSends, open, newest, logger } = startPlugin(transcriptsPlugin);
  const show = (callId: string, authToken: string) => {
    hostSends('transcripts:open-transcripts', { callId, authToken, url: 'https://transcripts.example' });
    return newest();
  };
  const token = () => newest().script.invoke('transcripts:get-auth-token');

  const first = show('a', 'one');
  // The window of the first opening comes back, and the token 'two' is dropped: the handler still
  // holds 'one'.
  expect(show('a', 'two')).toBe(first);
  expect(first.focused).toBe(true);
  expect(await token()).toBe('one');

  const second = show('b', 'three');
  expect(open('Transcripts')).toEqual([second]);
  expect(await token()).toBe('three');
  second.close();
  // The handler goes as soon as closing starts, so the request fails even before `destroy`.
  await expect(token()).rejects.toThrow();

  second.destroy();
  hostSends('transcripts:update-transcripts-status', { callId: 'b', status: 'Ended' });
  expect(logger.count('No active transcripts window')).toBe(1);
  expect(show('b', 'four')).not.toBe(second);
  hostSends('transcripts:close-transcripts', { callId: 'another' });
  expect(open('Transcripts')).toEqual([]);
});
