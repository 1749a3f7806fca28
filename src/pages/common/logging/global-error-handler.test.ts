import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { FakeBridge } from '../../testing/fake-bridge';
import { GlobalErrorHandler } from './global-error-handler';

const failure = new TypeError('Broken');

it.each([
  [failure, [['[Unhandled error] TypeError: Broken', failure]]],
  ['a text', []],
])('takes over an unhandled rejection only when its reason is an error: %s', (reason, logged) => {
  const { providers, logger } = new FakeBridge();
  TestBed.configureTestingModule({ providers: [providers, GlobalErrorHandler] });
  TestBed.inject(GlobalErrorHandler);
  const rejection = Object.assign(new Event('unhandledrejection', { cancelable: true }), { reason });
  window.dispatchEvent(rejection);
  expect(logger.error.mock.calls).toEqual(logged);
  expect(rejection.defaultPrevented).toBe(logged.length > 0);
});
