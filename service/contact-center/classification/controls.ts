/*
 * Changes the classification mode that the settings routes read at each request, so a client sees
 * the new mode when it next fetches settings.
 */
import { control } from '../../controls/control';
import { choice } from '../../controls/fields';

export const classificationControls = {
  classification: control(
    {
      title: 'Classification',
      description: 'How strictly agents must classify, from the next interaction on.',
      action: 'Set',
      fields: { mode: choice('Mode', ['OPTIONAL', 'OPTIONAL_WITH_WARNINGS', 'MANDATORY', 'DISABLED']) },
    },
    ({ mode }, { contactCenter }) => {
      contactCenter.classifications.mode = mode;
      return { message: `Classification is ${mode}.` };
    },
  ),
};
