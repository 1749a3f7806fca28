import { translate } from '@jsverse/transloco';
import type { Party, Sent } from '#shared/service-api/records';

/** Somebody without a name goes by the number. */
export function named<Of extends Sent<Party>>(party: Of | null | undefined): Of & Party {
  const phoneNumber = party?.phoneNumber ?? '';
  return {
    ...(party as Of),
    id: party?.id ?? '',
    phoneNumber,
    // Read anew by each rendering, and so in the user's language.
    get displayName() {
      const name = party?.displayName ?? '';
      return name.trim() ? name : phoneNumber || translate('PLUGINS.UNKNOWN');
    },
  };
}

/** @param sender Of a record that names none, or an empty one. */
export function withSender<Of extends { from?: Sent<Party> | null }>(record: Of, sender?: Party): Of & { from: Party } {
  return { ...record, from: named(record.from || sender) };
}
