/*
 * Defines the controls by which a tester steers the monitoring: fixed metrics, made-up traffic and
 * the supervisor's permissions. Each pairs a form with a handler that gets the parsed fields and
 * the state, changes the monitoring and returns a message. The fields' choices come from the
 * shared lists, so a new metric or permission shows up by itself.
 */
import { supervisorPermissions } from '#shared/contact-center/queue-monitoring';
import { control } from '../../controls/control';
import { choice, count, text } from '../../controls/fields';
import { dataSourceTypes } from './data-sources';

export const monitoringControls = {
  metric: control(
    {
      title: 'Metric',
      description: 'Holds one metric of the dashboard at a value; "live" lets it follow the center again.',
      action: 'Set',
      fields: {
        type: choice('Metric', dataSourceTypes),
        value: text('Value (a duration in seconds)', '42', /^(live|\d{1,9}(\.\d+)?)$/, 'a number or "live"'),
      },
    },
    ({ type, value }, { contactCenter: { center, monitoring } }) => {
      // Deleting the entry, rather than setting a value, is what lets the metric follow the
      // center. "42.5" is held as the number 42.5; the field's pattern has ruled out text that is
      // no number.
      if (value === 'live') monitoring.metrics.fixed.delete(type);
      else monitoring.metrics.fixed.set(type, Number(value));
      // Announces a change although the center's own data are the same, so that its listeners take
      // up the new value.
      center.changed();
      return { message: `${type} is ${value}.` };
    },
  ),

  traffic: control(
    {
      title: 'Traffic',
      description:
        'Callers come and go. An available agent gets them, else a colleague. The same seed brings the same callers.',
      action: 'Apply',
      fields: { state: choice('Traffic', ['on', 'off']), seed: count('Seed', 1, 1_000_000) },
    },
    ({ state, seed }, { contactCenter: { monitoring } }) => {
      // The seed matters only for "on"; stopping ignores it.
      if (state === 'on') monitoring.traffic.start(seed);
      else monitoring.traffic.stop();
      return { message: `Traffic is ${state}.` };
    },
  ),

  permission: control(
    {
      title: 'Supervisor’s permission',
      description: 'Takes a permission from the supervisor, or gives it back.',
      action: 'Apply',
      fields: { name: choice('Permission', supervisorPermissions), state: choice('State', ['off', 'on']) },
    },
    ({ name, state }, { contactCenter: { center, monitoring } }) => {
      // Taking the name out first keeps it from being listed twice when it is switched on again.
      // The list is replaced, not changed in place.
      const others = monitoring.supervisors.permissions.filter((permission) => permission !== name);
      monitoring.supervisors.permissions = state === 'on' ? [...others, name] : others;
      center.changed();
      return { message: `The permission ${name} is ${state}.` };
    },
  ),
};
