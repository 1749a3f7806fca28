/*
 * Offers a control that switches a feature flag in the state shared by all accounts.
 */
import { control } from '../controls/control';
import { choice, dottedPath } from '../controls/fields';
import { withFeature } from './features';

export const apiControls = {
  feature: control(
    {
      title: 'Feature flag',
      description: 'Switches a flag for all accounts. The application asks for the flags at sign-in.',
      action: 'Set',
      fields: { flag: dottedPath('Flag', 'core.coBranding.switchLogoPlacing'), value: choice('Value', ['on', 'off']) },
    },
    ({ flag, value }, state) => {
      // Stores the result of `withFeature` as the new flags; `on` becomes true, and `off` false.
      state.features = withFeature(state.features, flag, value === 'on');
      return { message: `${flag} is ${value}.` };
    },
  ),
};
