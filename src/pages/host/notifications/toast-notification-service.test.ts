/*
 * Checks the list of toasts that subscribers see, and when close actions run. collect gathers the
 * published lists from the first empty one on, so a test can look at the last list as well as at
 * their number. Close actions run in a timer, which the tests let fire by advancing the clock by
 * zero.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { collect, HostStage } from '../../testing/host-stage';
import type { ToastNotification } from './toast-notification';
import { ToastNotificationService } from './toast-notification-service';

const toast = (id: string, content: string, more?: object): ToastNotification => ({
  id,
  content,
  type: 'default',
  ...more,
});

function setUp() {
  const stage = new HostStage();
  const toasts = TestBed.inject(ToastNotificationService);
  toasts.initialize();
  return { stage, toasts, lists: collect(toasts.toasts$) };
}

describe('toasts', () => {
  it('replace one that says the same, whose close action runs afterwards', () => {
    const { stage, toasts, lists } = setUp();
    const closeAction = vi.fn();
    toasts.add(toast('a', 'Saved', { closeAction }));
    // Comes in over the bus, not by a direct call, and replaces the toast all the same.
    stage.bus.next({ type: 'toast', payload: toast('b', 'Saved') });

    expect(lists.at(-1)).toEqual([toast('b', 'Saved')]);
    expect(closeAction).not.toHaveBeenCalled();
    vi.advanceTimersByTime(0);
    expect(closeAction).toHaveBeenCalledOnce();
  });

  it('are edited in place and keep their action; unknown ids change nothing', () => {
    const { toasts, lists } = setUp();
    const action = { label: 'Undo', run: () => {} };
    toasts.addOrEdit(toast('a', 'One', { action }));
    toasts.add(toast('b', 'Two'));
    toasts.addOrEdit(toast('a', 'Three'));
    toasts.edit('c', 'Four');
    toasts.remove('c');

    // The empty list at the start, two additions and one edit make four. The calls with the
    // unknown id "c" publish nothing.
    expect(lists).toHaveLength(4);
    expect(lists.at(-1)).toEqual([toast('a', 'Three', { action }), toast('b', 'Two')]);
  });

  it('go at sign-out without their close actions', () => {
    const { stage, toasts, lists } = setUp();
    const closeAction = vi.fn();
    stage.signIn();
    toasts.add(toast('a', 'Private', { closeAction }));
    stage.signOut();
    vi.advanceTimersByTime(0);

    expect(lists.at(-1)).toEqual([]);
    expect(closeAction).not.toHaveBeenCalled();
  });
});
