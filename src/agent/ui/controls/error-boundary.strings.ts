/*
 * Supplies the boundary's default message, with the English table for each language.
 */
import type { StringTable } from '../../model';

const en = { componentFailedToRender: 'Component failed to render' };

export const componentErrorStrings: StringTable<typeof en> = {
  en,
  'en-GB': en,
  de: en,
  es: en,
  fr: en,
  it: en,
  ja: en,
  nl: en,
  ru: en,
};
