import { DateTime } from 'luxon';
import { fromUtcTimestamp } from '../../model';
import { formatDateByPreset } from '../../ui';

/** In the computer's time zone. A history's times are UTC whatever offset they carry, and name any day but today. */
export function formatMessageTime(timestamp: string, language: string | undefined, isHistorical = false): string {
  const time = isHistorical
    ? DateTime.fromISO(timestamp, { zone: 'utc', setZone: true }).setZone('utc', { keepLocalTime: true }).toLocal()
    : fromUtcTimestamp(timestamp).toLocal();
  if (!time.isValid) return '';
  const size = isHistorical && !time.hasSame(DateTime.now(), 'day') ? 'MED' : 'SHORT';
  return formatDateByPreset(time, 'HOURS', size, language);
}
