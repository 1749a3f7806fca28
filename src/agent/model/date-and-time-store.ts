/*
 * Converts times between UTC and one configured zone, and gives the bounds of days around now.
 * init() has to come first, as reading the zone throws until then. "Now" is a captured instant
 * that stands still until refreshDates(); localDateTime shows it in the zone, and the local day
 * bounds build on that. The UTC day and month bounds read the real clock instead, so around
 * midnight the two groups can disagree if the capture is old.
 */
import { DateTime } from 'luxon';
import { fromUtcTimestamp } from './dates';
import { getStoredLanguage } from './stored-language';

/** A clock that is bound to one time zone, and writes timestamps as the backend reads them. */
export class DateAndTimeStore {
  private static instance?: DateAndTimeStore;

  readonly dateFormat = 'yyyy-MM-dd';
  readonly timeFormat = 'HH:mm:ss.SSS';
  /**
   * Taken when the store is made. Code that needs the actual time has to call refreshDates()
   * before it reads nowLocal or nowUtc.
   */
  private captured = DateTime.utc();
  private timezone?: string;

  /**
   * Made on first use and then shared, so a zone set through one caller applies to all who use
   * this instance.
   */
  static getInstance(): DateAndTimeStore {
    DateAndTimeStore.instance ??= new DateAndTimeStore();
    return DateAndTimeStore.instance;
  }

  /**
   * The name is not checked here. With one that luxon doesn't know, conversions give an invalid
   * DateTime by default instead of failing at this point.
   */
  init(zone: string): void {
    this.timezone = zone;
  }

  changeTimezone(zone: string): void {
    this.init(zone);
  }

  refreshDates(): void {
    this.captured = DateTime.utc();
  }

  getCurrentTimezone(language = getStoredLanguage()) {
    const { offsetNameLong, offsetNameShort } = this.localDateTime;
    return {
      timezone: this.zone,
      timezoneName: offsetNameLong,
      timezoneLocalizedName: this.getDateTimeLocalTimezoneLocalizedName(language),
      timezoneShortName: offsetNameShort,
    };
  }

  getDateTimeLocalTimezoneLocalizedName(language = getStoredLanguage()): string {
    const name = this.localDateTime.setLocale(language).offsetNameLong ?? '';
    // Luxon names its fixed UTC zone just "UTC" in any locale. Only the exact language 'en' gets
    // the long name; 'en-GB' keeps "UTC".
    return name === 'UTC' && language === 'en' ? 'Coordinated Universal Time' : name;
  }

  getUTCTimestamp(): string | null {
    // The result is in UTC, yet it goes through localDateTime and so throws without a zone, unlike
    // utcDateTime. Luxon gives null for an invalid time.
    return this.localDateTime.toUTC().toISO();
  }

  get localDateTime(): DateTime {
    return this.getDateTimeForTimezone(this.captured).setLocale(getStoredLanguage());
  }

  get nowLocal(): DateTime {
    return this.localDateTime;
  }

  get utcDateTime(): DateTime {
    return this.captured;
  }

  get nowUtc(): DateTime {
    return this.captured;
  }

  get todayStart(): DateTime {
    return DateTime.utc().startOf('day');
  }

  get todayEnd(): DateTime {
    return DateTime.utc().endOf('day');
  }

  get yesterdayStart(): DateTime {
    return this.todayStart.minus({ days: 1 });
  }

  get yesterdayEnd(): DateTime {
    return this.yesterdayStart.endOf('day');
  }

  get oneMonthAgo(): DateTime {
    // Luxon clamps to the length of the month: from 31 March this gives the last day of February.
    return this.todayStart.minus({ months: 1 });
  }

  get lastMonth(): DateTime {
    return this.oneMonthAgo;
  }

  get todayStartLocal(): DateTime {
    return this.localDateTime.startOf('day');
  }

  get todayEndLocal(): DateTime {
    return this.localDateTime.endOf('day');
  }

  get yesterdayStartLocal(): DateTime {
    // Without a zone this falls back to yesterday in UTC, where todayStartLocal would throw. The
    // day is subtracted before rounding down, so the result is a true start of day even when the
    // clocks change in between.
    return this.timezone ? this.localDateTime.minus({ days: 1 }).startOf('day') : this.yesterdayStart;
  }

  get yesterdayEndLocal(): DateTime {
    return this.yesterdayStartLocal.endOf('day');
  }

  getDateTimeForTimezone(dateTime: DateTime): DateTime {
    return dateTime.setZone(this.zone);
  }

  getDateTimeForTimezoneFromTimestamp(timestamp: string): DateTime {
    return this.getDateTimeForTimezone(fromUtcTimestamp(timestamp));
  }

  getDateTimeForTimezoneFromEpochSeconds(seconds: number): DateTime {
    return this.getDateTimeForTimezone(DateTime.fromSeconds(seconds));
  }

  getFormattedDateForTimezone(dateTime: DateTime, pattern: string): string {
    return this.getDateTimeForTimezone(dateTime).toFormat(pattern);
  }

  getTimestampForTimezone(dateTime: DateTime): string {
    return this.write(this.getDateTimeForTimezone(dateTime));
  }

  /**
   * With Europe/Amsterdam in winter, "2024-01-15T12:00:00" is read as UTC and written as
   * "2024-01-15T13:00:00.000Z": the Z stays, but the hour is local.
   */
  getTimestampForTimezoneFromTimestamp(timestamp: string): string {
    return this.write(this.getDateTimeForTimezoneFromTimestamp(timestamp));
  }

  getTimestampForTimezoneFromEpochSeconds(seconds: number): string {
    return this.write(this.getDateTimeForTimezoneFromEpochSeconds(seconds));
  }

  getDateForApiWithTimezoneOffset(dateTime: DateTime): string {
    return dateTime.zoneName === this.zone ? this.write(dateTime.toUTC()) : this.getTimestampForTimezone(dateTime);
  }

  /**
   * Undoes getTimestampForTimezoneFromTimestamp(): in Amsterdam in winter, 13:00 is first read as
   * UTC, then the zone's offset of 60 minutes is taken off, which leaves 12:00 UTC.
   */
  getUTCDateTimeFromOffsetTimestamp(timestamp: string): DateTime {
    return fromUtcTimestamp(timestamp).minus({ minutes: this.getDateTimeForTimezoneFromTimestamp(timestamp).offset });
  }

  offsetTimestampBackToUtc(timestamp: string): string {
    return this.write(DateTime.fromISO(timestamp, { zone: this.zone }));
  }

  /**
   * Conversions read the zone here rather than from the field, so that a forgotten init() fails
   * loudly instead of giving times in the wrong zone. An empty name counts as not set.
   */
  private get zone(): string {
    if (this.timezone) return this.timezone;
    throw new Error('DateAndTimeStore not initialsed. Please call initialise() with a timezone first.');
  }

  /** The wall-clock time with a literal Z, whatever the zone. */
  private write(dateTime: DateTime): string {
    return dateTime.toFormat(`${this.dateFormat}'T'${this.timeFormat}'Z'`);
  }
}
