/*
 * Defines the control that puts an update on offer, with a chosen flaw and download time.
 */
import { control } from '../controls/control';
import { choice, count } from '../controls/fields';
import { flaws } from './update-feed';

export const updateControls = {
  update: control(
    {
      title: 'Update',
      description: 'Offers the running code under a higher version. Check for it in Settings.',
      action: 'Offer',
      fields: { flaw: choice('Flaw', flaws), seconds: count('Download takes (seconds)', 4, 600) },
    },
    ({ flaw, seconds }, { updates }) => {
      // The feed picks the version; the message names the flaw only when it isn't "none".
      const version = updates.offer(flaw, seconds);
      return { message: `Version ${version} is on offer${flaw === 'none' ? '' : ` (${flaw})`}.`, id: version };
    },
  ),
};
