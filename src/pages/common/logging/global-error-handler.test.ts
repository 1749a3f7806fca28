import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { GlobalErrorHandler } from './global-error-handler';

const failure = new TypeError('Broken');
const logged = [['[Unhandled error] TypeError: Broken', failure]];

it.each([
  ['unhandledrejection', { reason: failure }, logged],
  ['unhandledrejection', { reason: 'a text' }, []],
  ['error', { error: failure }, logged],
  ['error', { error: null, message: 'ResizeObserver loop completed with undelivered notifications.' }, []],
])('takes over an event "%s" only when it has an error: %o', (type, members, expected) => {
  const { providers, logger } = new FakeBridge();
  TestBed.configureTestingModule({ providers: [providers, GlobalErrorHandler] });
  TestBed.inject(GlobalErrorHandler);
  const event = Object.assign(new Event(type, { cancelable: true }), members);
  window.dispatchEvent(event);
  expect(logger.error.mock.calls).toEqual(expected);
  expect(event.defaultPrevented).toBe(expected.length > 0);
});
