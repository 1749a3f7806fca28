/*
 * Plays the traffic on a fake clock against a real center and switchboard. One test compares whole
 * runs to show that the seed alone decides them, and the other follows a caller to a signed-in
 * agent.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { AgentAvailability, AgentStatus } from '#shared/contact-center/agent-state';
import { createAccounts } from '../../accounts/accounts';
import { Switchboard } from '../calls/switchboard';
import type { Agent } from '../center/agent';
import { Center } from '../center/center';
import { addFirstData } from '../center/first-data';
import { Traffic } from './traffic';

afterEach(() => void vi.useRealTimers());

function playTenMinutes(seed: number) {
  // A fixed start time makes the runs begin alike, so that differences come from the seed.
  vi.useFakeTimers({ now: 1_000_000 });
  const center = new Center();
  addFirstData(center);
  const traffic = new Traffic(new Switchboard(center, createAccounts('')));
  traffic.start(seed);
  vi.advanceTimersByTime(600_000);
  traffic.stop();
  return center.queues.map(({ name, waiting, today }) => ({ name, waiting: waiting.length, ...today }));
}

it('lets the colleagues keep up with the callers, in the same way for the same seed', () => {
  const day = playTenMinutes(1);
  // With a chance of 0.2 a second, ten minutes bring about 120 callers over all the queues. The
  // bounds are loose on purpose of range: they show that calls are answered and that no queue
  // piles up.
  expect(day.find(({ name }) => name === 'Sales')?.answered).toBeGreaterThan(30);
  expect(Math.max(...day.map(({ waiting }) => waiting))).toBeLessThan(20);
  expect(playTenMinutes(1)).toEqual(day);
  expect(playTenMinutes(2)).not.toEqual(day);
});

it('offers its callers to an agent who is signed in and available', async () => {
  vi.useFakeTimers();
  const center = new Center();
  addFirstData(center);
  const agent = center.agentOf('agent') as Agent;
  // The agent gets a session with a client that ignores what it is sent, and must be available
  // before the traffic starts.
  center.openSession(agent).changeClient({ send() {} });
  center.setState(agent, { status: AgentStatus.Available, availability: AgentAvailability.Available });
  const switchboard = new Switchboard(center, createAccounts(''));
  new Traffic(switchboard).start(1);
  // The async form also lets promises settle between the timers, which the plain one doesn't.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(switchboard.callOf(agent)?.stage).toBe('offered');
});
