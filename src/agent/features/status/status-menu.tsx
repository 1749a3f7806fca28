/*
 * Turns status options into entries for a combobox, each with an icon in the colour and shape of
 * its availability. Choosing an entry hands the original option back to the caller, so nothing has
 * to be looked up by id or text.
 */
import { presenceLooks } from '#kit/presence';
import { AgentAvailability, AgentStatus, type StatusOption } from '../../model';
import type { ComboboxItem } from '../../ui';

const looks = {
  [AgentAvailability.Available]: presenceLooks.online,
  [AgentAvailability.AnsweringCalls]: presenceLooks.away,
  [AgentAvailability.NotAvailable]: presenceLooks['do-not-disturb'],
};

export function statusIconForAvailability(availability: AgentAvailability | undefined) {
  // An availability that is undefined or has no look of its own falls back to the offline icon.
  const { colour, shape } = (availability && looks[availability]) ?? presenceLooks.offline;
  return (
    <svg className="strell-icon" width={16} height={16} viewBox="-2 -2 16 16" aria-hidden="true">
      <path d={shape} fill={colour} fillRule="evenodd" />
    </svg>
  );
}

/** A built-in status goes by several labels, and a custom one may be named like a built-in one. */
export const menuIdOf = ({ status, label }: StatusOption): string =>
  status === AgentStatus.BusyOther ? `custom:${label}` : status;

/**
 * The text is passed in apart from the entry, because the id must not depend on the wording shown:
 * a BusyOther entry labelled Lunch gets the id custom:Lunch whatever the text says.
 */
export function toMenuItem(entry: StatusOption, text: string, choose: (entry: StatusOption) => void): ComboboxItem {
  return {
    id: menuIdOf(entry),
    value: text,
    icon: statusIconForAvailability(entry.availability),
    action: () => choose(entry),
  };
}
