/*
 * Declares the controls that act on the service as a whole: one sets outages, the other resets the
 * state. Both change the shared state directly and answer with a message.
 */
import { areas, outageKinds } from '../outages';
import { control } from './control';
import { choice, count } from './fields';

export const serviceControls = {
  outage: control(
    {
      title: 'Outage',
      description: 'Makes the service fail until the outage is switched off. The controls keep working.',
      action: 'Apply',
      fields: {
        kind: choice('Kind', outageKinds),
        area: choice('Area', ['everything', ...areas]),
        seconds: count('Slow by (seconds)', 10, 3600),
      },
    },
    ({ kind, area, seconds }, { outages }) => {
      // `everything` is a choice of this control and not an area, so it's turned into one call per
      // area. A single area becomes a list of one.
      for (const affected of area === 'everything' ? areas : [area]) outages.set(affected, kind, seconds);
      return { message: outages.describe() };
    },
  ),

  reset: control(
    {
      title: 'Reset',
      description: 'Brings back the first data, ends all outages and cuts all sockets. Tokens stay valid.',
      action: 'Reset',
      fields: {},
    },
    (_values, state) => {
      state.reset();
      return { message: 'Everything is as it was at the start.' };
    },
  ),
};
