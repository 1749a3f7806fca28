/*
 * Shows the agent's current status as a dropdown and lets the agent pick another or leave. The
 * entries come in groups: the built-in statuses, the custom ones from the store, the exit, and a
 * hidden copy of the current status. A choice goes to setAvailability through toMenuItem; the
 * component itself changes no state.
 */
import { css } from '@emotion/css';
import type { Ref } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { SELECTABLE_STATUSES, type StatusOption } from '../../model';
import { selectCustomStatuses, selectIsConnectionError, selectKessaInterop, useAppSelector } from '../../state';
import { ComboboxDropdown, colours, useLocalizedStrings } from '../../ui';
import { agentStatusStrings } from './agent-status-switcher.strings';
import { menuIdOf, toMenuItem } from './status-menu';

interface AgentStatusSwitcherProps {
  current: StatusOption;
  setAvailability: (entry: StatusOption) => void;
  /**
   * Not enough by itself: a connection error also keeps the list shut.
   */
  canSwitch: boolean;
  comboboxRef?: Ref<HTMLDivElement>;
}

const wrapper = css({ zIndex: 100, flex: '0 1 auto', minWidth: 168, maxWidth: 300 });

const SignOutIcon = () => <StrellIcon type="ic-sign-out-16" style={{ color: colours.icon.default }} />;

export function AgentStatusSwitcher({ current, setAvailability, canSwitch, comboboxRef }: AgentStatusSwitcherProps) {
  const { strings } = useLocalizedStrings(agentStatusStrings);
  const customStatuses = useAppSelector(selectCustomStatuses);
  const isConnectionError = useAppSelector(selectIsConnectionError);
  // Used twice below, to block opening and to close a list that is already open when the
  // connection drops.
  const canOpen = canSwitch && !isConnectionError;
  const interop = useAppSelector(selectKessaInterop);

  // Widened so that any status can be looked up; one without a translation gives undefined.
  const names: Partial<Record<StatusOption['status'], string>> = strings;
  // A custom entry keeps its own label even if its status has a translated name, since several
  // activities can share one status. A built-in entry without a translation falls back to its
  // label as well.
  const item = (entry: StatusOption) =>
    toMenuItem(entry, (!entry.isCustom && names[entry.status]) || entry.label, setAvailability);
  const groups = [
    SELECTABLE_STATUSES.map(item),
    customStatuses.value.map(item),
    [{ id: 'exit', value: strings.leave, icon: <SignOutIcon />, action: () => interop.leave() }],
    // The trigger shows also a status that the list doesn't offer.
    [{ ...item(current), hide: true }],
  ];

  return (
    <div className={wrapper} data-qa-is-loading={customStatuses.isLoading}>
      <ComboboxDropdown
        ref={comboboxRef}
        id="status-switcher"
        data={groups}
        selectedId={menuIdOf(current)}
        canOpen={canOpen}
        forceCloseOptions={!canOpen}
        useTimer
        small
        width={320}
        positionOverride="absolute"
        triggerAriaLabel={strings.MyAgentStatus}
      />
    </div>
  );
}
