/*
 * Decides which type filters are offered for a transfer, a conference or an outbound call. An
 * inbound transfer adds 'Queues' and isMirrowMode adds 'Company', in that order, at the end.
 */
import type { CallDirection } from '../../model';
import type { DestinationFilterType } from '../../state';

/** What the destination is chosen for. */
export type PickerContext = 'transfer' | 'conference' | 'outbound';

const filters: Record<PickerContext, DestinationFilterType[]> = {
  transfer: ['All', 'Contact Center', 'IVR', 'Agents'],
  conference: ['ALL_CONFERENCE', 'Contact Center', 'IVR', 'Agents'],
  outbound: ['All', 'Contact Center', 'Agents'],
};

export function destinationFiltersForContext(
  context: PickerContext,
  direction: CallDirection | undefined,
  isMirrowMode: boolean,
): DestinationFilterType[] {
  // A copy, because push on the shared array would add the extras again with each call.
  const offered = [...filters[context]];
  if (context === 'transfer' && direction === 'inbound') offered.push('Queues');
  if (isMirrowMode) offered.push('Company');
  return offered;
}
