/*
 * Turns a zone's identifier into readable text by asking `Intl` for its current offset and its
 * name.
 */
import { Pipe, type PipeTransform } from '@angular/core';

function zoneName(timeZone: string, timeZoneName: 'longGeneric' | 'longOffset', locale: string): string | undefined {
  // Throws for an unknown zone, which `transform` catches.
  const parts = new Intl.DateTimeFormat(locale, { timeZone, timeZoneName }).formatToParts();
  return parts.find(({ type }) => type === 'timeZoneName')?.value;
}

/** "(UTC+01:00) Central European Time", or "UTC+01:00". A zone that the platform doesn't know stays as it is. */
@Pipe({ name: 'localizeTimezone' })
export class LocalizeTimezonePipe implements PipeTransform {
  transform(zone: string, style: 'longGeneric' | 'offsetOnly' = 'longGeneric', locale = ''): string {
    if (!zone) return '';
    try {
      // Always asks in en-US, so that the pattern fits whatever the display language. UTC itself
      // comes without digits, hence the fallback.
      const offset = `UTC${zoneName(zone, 'longOffset', 'en-US')?.match(/[+-]\d\d:\d\d/)?.[0] ?? '+00:00'}`;
      if (style === 'offsetOnly') return offset;
      // Without a name from the platform, `America/New_York` becomes `New York`.
      const name = zoneName(zone, style, locale || 'en-US') || zone.split('/').at(-1)?.replaceAll('_', ' ') || zone;
      return `(${offset}) ${name.charAt(0).toUpperCase()}${name.slice(1)}`;
    } catch (error) {
      console.error(`Error localizing timezone '${zone}' with locale '${locale}':`, error);
      return zone;
    }
  }
}
