/*
 * Checks how sounds overlap, share one element and survive a stop that comes before the output
 * device is ready. Playback is faked on the prototype of media elements: a set holds those that
 * are playing, and the tests read its size after calls to the service.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { HostStage } from '../../testing/host-stage';
import { SoundService } from './sound-service';

function setUp() {
  new HostStage();
  const playing = new Set<HTMLMediaElement>();
  const media = HTMLMediaElement.prototype;
  vi.spyOn(media, 'paused', 'get').mockImplementation(function (this: HTMLMediaElement) {
    return !playing.has(this);
  });
  vi.spyOn(media, 'pause').mockImplementation(function (this: HTMLMediaElement) {
    playing.delete(this);
  });
  vi.spyOn(media, 'play').mockImplementation(async function (this: HTMLMediaElement) {
    playing.add(this);
    // Sent after the element has joined the set, because a pending stop listens for this event and
    // takes the element out again.
    this.dispatchEvent(new Event('play'));
  });
  return { playing, sound: TestBed.inject(SoundService) };
}

describe('sounds', () => {
  it('overlap when they are instant', () => {
    const { playing, sound } = setUp();
    sound.play('click');
    sound.play('click');
    expect(playing.size).toBe(2);
  });

  it('ring once for all holders, until the last one stops', () => {
    const { playing, sound } = setUp();
    sound.playThrottled('ring');
    sound.playThrottled('ring');
    sound.stop('ring');
    expect([...playing].map(({ loop }) => loop)).toEqual([true]);
    // The holders went from 2 to 1 at the first stop, and only this one brings them to 0.
    sound.stop('ring');
    expect(playing.size).toBe(0);
  });

  it.each([
    ['stay silent when stopped', false, 0],
    ['ring when stopped and asked for again', true, 1],
  ])('%s while the output device is awaited', (_name, again, expected) => {
    const { playing, sound } = setUp();
    const deviceReady = new Subject<void>();
    sound.setOutputChanger('ring', { changeAudioElement: () => deviceReady });
    sound.playThrottled('ring');
    sound.stop('ring');
    // Asking again removes the stop that waits for the play event, so the same element rings once
    // the device is there.
    if (again) sound.playThrottled('ring');
    expect(playing.size).toBe(0);
    deviceReady.next();
    expect(playing.size).toBe(expected);
  });
});
