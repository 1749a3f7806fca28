/*
 * Supplies short unit marks for durations; several languages share the `en` object, so editing it
 * changes theirs too.
 */
import type { StringTable } from './languages';

const en = { hours: 'h', minutes: 'm', seconds: 's' };

export const durationUnitStrings: StringTable<typeof en> = {
  en,
  nl: { ...en, hours: 'u' },
  ja: { hours: '時間', minutes: '分', seconds: '秒' },
  it: en,
  fr: en,
  es: en,
  'en-GB': en,
  de: en,
  ru: { hours: 'ч', minutes: 'м', seconds: 'с' },
};
