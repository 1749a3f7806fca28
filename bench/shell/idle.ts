import type { Figure } from '../figure';
import { startFixture } from './fixture-application';

export const idle: Figure = {
  name: 'Processor time with two idle windows',
  against: 'on the clock',
  unit: 'ms',
  // Of one core. The browser's own housekeeping, such as collecting garbage, takes about half of this.
  limit: 0.02,
  async measure({ env, afterwards }) {
    const fixture = await startFixture(env);
    afterwards(fixture.end);
    return { ours: await fixture.perform('idle'), reference: 10_000 };
  },
};
