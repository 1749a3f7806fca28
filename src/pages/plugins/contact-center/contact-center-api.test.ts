/*
 * Checks whose sign-in makes the half-written e-mails go. The session and the agent module are
 * mocks, so the number of `forgetInterruptedDrafts` calls is the whole result.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { PluginStage } from '../testing/plugin-stage';
import { AgentLocator } from './agent-locator';
import { ContactCenterApi } from './contact-center-api';

/**
 * Vitest lifts `vi.mock` above the imports, so the mocks that its factories use have to be hoisted
 * too.
 */
const { forgetInterruptedDrafts, start } = vi.hoisted(() => ({ forgetInterruptedDrafts: vi.fn(), start: vi.fn() }));
vi.mock('#agent', () => ({ forgetInterruptedDrafts }));
vi.mock('./agent-session', () => ({
  AgentSession: class {
    start = start;
    signOut = async () => {};
  },
}));

test.each([
  { next: 'the same agent', account: 'sam', phoneNumber: '201', forgotten: 0 },
  { next: 'the same account as another agent', account: 'sam', phoneNumber: '202', forgotten: 1 },
  { next: 'somebody who is no agent', account: 'robin', phoneNumber: undefined, forgotten: 1 },
])('a sign-in expires, then comes $next: half-written e-mails are forgotten $forgotten times', async (next) => {
  const location = { phoneNumber: '201' };
  const locate = vi.fn(() => of<typeof location | undefined>(location));
  TestBed.overrideProvider(AgentLocator, { useValue: { locate } });
  const stage = new PluginStage();
  stage.start(ContactCenterApi);
  start.mockClear();
  stage.signIn('sam');
  // The module arrives by a dynamic import. Until then the API has nothing to call
  // `forgetInterruptedDrafts` on, and a count would prove nothing.
  await vi.waitFor(() => expect(start).toHaveBeenCalled());
  forgetInterruptedDrafts.mockClear();

  stage.expire();
  locate.mockReturnValue(of(next.phoneNumber ? { phoneNumber: next.phoneNumber } : undefined));
  stage.signIn(next.account);
  // For sam with 202 only the number changes, for robin only the account: a missing location is
  // filtered out and adds no second call.
  expect(forgetInterruptedDrafts).toHaveBeenCalledTimes(next.forgotten);

  stage.signOut();
  expect(forgetInterruptedDrafts).toHaveBeenCalledTimes(next.forgotten + 1);
});
