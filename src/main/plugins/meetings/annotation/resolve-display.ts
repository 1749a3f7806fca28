/*
 * Finds the display that a shared source belongs to. An explicit display id wins, a window counts
 * as being on the first display, and a screen id is taken apart. If it holds only a counted index,
 * that index is turned into a role, and the role into a display according to how many there are
 * and where they lie.
 */
import type { SharedScreenData } from '#shared/channels/types';
import type { Display } from '#shell';

type Role = 'primary' | 'secondary' | 'tertiary';
type Log = (...values: unknown[]) => void;

/**
 * With three or more displays, index 2 is the primary one, 0 the secondary and any other the
 * tertiary. With two, 0 is primary and an unexpected index such as 7 falls back to secondary; with
 * one it gives nothing.
 */
function roleOf(index: string, displayCount: number): Role | undefined {
  if (displayCount >= 3) return index === '2' ? 'primary' : index === '0' ? 'secondary' : 'tertiary';
  if (index === '0') return 'primary';
  if (index === '2') return 'tertiary';
  return index === '1' || displayCount === 2 ? 'secondary' : undefined;
}

function displaysByRole(displays: readonly Display[]): Partial<Record<Role, Display>> {
  const [first, second, third] = displays;
  if (!third) return { primary: first, secondary: second };
  // True for left edges such as 1920, 0, -1920, where the second display lies at the origin and
  // the first to its right. It then takes the primary role, which otherwise goes to the third.
  const isSecondAtOrigin = (first?.bounds.x ?? 0) > 0 && second?.bounds.x === 0;
  return isSecondAtOrigin
    ? { primary: second, secondary: first, tertiary: third }
    : { primary: third, secondary: first, tertiary: second };
}

/** "screen:N" names a display. "screen:I:N" only counts screens, in an order that has to be guessed. */
function hackDisplayId(displays: readonly Display[], sharedScreenId: unknown, log: Log): string | undefined {
  log('starting hackDisplayId ...', sharedScreenId);
  if (typeof sharedScreenId !== 'string' || !sharedScreenId) {
    log('no sharescreenid');
    return undefined;
  }
  log('sharedScreenId:', sharedScreenId);
  // "screen:12" leaves no rest, so 12 is itself the display id. "screen:1:0" leaves one part, so 1
  // is an index to interpret. Longer ids give nothing.
  const [, index = '', ...rest] = sharedScreenId.split(':');
  if (rest.length !== 1) return rest.length === 0 ? index : undefined;

  const role = roleOf(index, displays.length);
  log('isPrimary:', role === 'primary', 'isSecondary:', role === 'secondary', 'isTertiary:', role === 'tertiary');
  for (const [sequence, { id, bounds }] of displays.entries()) log(JSON.stringify({ sequence, id, bounds }));
  return role && displaysByRole(displays)[role]?.id;
}

/** The display that is shared; for a shared window the primary one, which comes first among `displays`. */
export function resolveDisplay(
  displays: readonly Display[],
  { displayId, id }: SharedScreenData,
  log: Log,
): Display | undefined {
  const isWindow = typeof id === 'string' && !id.startsWith('screen');
  const wanted = displayId ?? (isWindow ? displays[0]?.id : hackDisplayId(displays, id, log));
  return wanted === undefined ? undefined : displays.find((display) => display.id === String(wanted));
}
