import type { Figure } from '../figure';
import { startFixture } from './fixture-application';

export const idle: Figure = {
  name: 'Processor time with two idle windows',
  against: 'on the clock',
  unit: 'ms',
  // Of one core. What remains is the browser's own housekeeping, such as collecting garbage.
  limit: 0.01,
  async measure({ env, afterwards }) {
    const fixture = await startFixture(env);
    afterwards(fixture.end);
    return { ours: await fixture.perform('idle'), reference: 10_000 };
  },
};
