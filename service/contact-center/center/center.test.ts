/*
 * Tests how the center routes waiting work to an agent and what happens to an offer when the
 * agent's session expires. Both tests use one queue, one agent and a player that just records its
 * offers. The center routes in a later turn of the event loop, so a test changes something, awaits
 * `routed()` and then looks at the result.
 */
import { once } from 'node:events';
import { afterEach, expect, test, vi } from 'vitest';
import { AgentAvailability, AgentStatus } from '#shared/contact-center/agent-state';
import { UserScope } from '#shared/contact-center/session';
import { people } from '../../accounts/people';
import { Agent } from './agent';
import { Center } from './center';
import { Queue } from './queue';

const available = { status: AgentStatus.Available, availability: AgentAvailability.Available };

function stage() {
  const center = new Center();
  const queue = new Queue(1, 'Billing', 'Voice');
  const agent = new Agent(people.agent, UserScope.Agent);
  center.queues.push(queue);
  center.agents.push(agent);
  agent.queues.add(queue);
  const session = center.openSession(agent);
  // Routing passes over agents whose session has no client, so a stub is enough to make this one
  // reachable.
  session.changeClient({ send() {} });
  const offered: string[] = [];
  const call = (from: 'amara' | 'elena') => center.enqueue(queue, people[from], { offer: () => offered.push(from) });
  return { center, queue, agent, session, offered, call, routed: () => once(center, 'change') };
}

afterEach(() => vi.useRealTimers());

test('work is offered by the posted state, the longest wait first and one at a time', async () => {
  const { center, agent, offered, call, routed } = stage();
  const first = call('amara');
  call('elena');
  // Logged on and free, but the availability isn't Available, so `isAvailable` is false and
  // nothing is offered.
  center.setState(agent, { status: AgentStatus.AcceptInternalCalls, availability: AgentAvailability.AnsweringCalls });
  await routed();
  expect(offered).toEqual([]);

  center.setState(agent, available);
  await routed();
  center.answer(first, agent);
  await routed();
  expect(offered).toEqual(['amara']);

  center.end(first);
  await routed();
  expect(offered).toEqual(['amara', 'elena']);
});

test('a session that is not kept alive expires, and its offer keeps its place in the queue', async () => {
  // Fakes the clock alone. `setImmediate` stays real, otherwise the center's deferred change would
  // never fire and `routed()` would hang.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { center, queue, agent, call, routed } = stage();
  const first = call('amara');
  vi.advanceTimersByTime(1000);
  const second = call('elena');
  center.setState(agent, available);
  await routed();

  vi.advanceTimersByTime(9 * 60_000);
  center.tick();
  expect(first.state).toBe('offered');
  vi.advanceTimersByTime(2 * 60_000);
  center.tick();
  expect(center.sessions).toEqual([]);
  // The requeue keeps `queuedAt` for an offer, so the first caller is inserted ahead of the one
  // who came a second later.
  expect(queue.waiting).toEqual([first, second]);
  expect(first.state).toBe('waiting');

  vi.advanceTimersByTime(60_000);
  // One second in NotSet plus eleven minutes in Available. The last minute doesn't count, because
  // time runs only while the agent is logged on.
  expect(agent.secondsIn(AgentStatus.Available, AgentStatus.NotSet)).toBe(11 * 60 + 1);
});
