/*
 * Renders the status end of the top bar: the status menu, and around it the buttons, notice and
 * language selector that the present state calls for. The quick button and the menu both go
 * through setAvailability, which logs the label and dispatches the status. The new status then
 * comes back through the store's selectors and the situation prop.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { AgentStatusSwitcher, OverTimeMessage, QuickStatusSwitchButton } from '../../features/status';
import { AgentStatus, appLogger, type StatusOption, statusOption } from '../../model';
import {
  agentStatusActions,
  selectActiveTab,
  selectCurrentStatus,
  selectIsLanguageSelectorEnabled,
  selectIsMirrowMode,
  selectShowOverTimeMessage,
  toAgentStatusPayload,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { useLocalizedStrings } from '../../ui';
import { ChatIntakeToggle } from './chat-intake-toggle';
import { LanguageSelector } from './language-selector';
import type { Situation } from './situation';
import { navigationStrings } from './top-bar.strings';
import * as styles from './top-bar.styles';

const log = (message: string) => appLogger.info({ logContext: 'Agent Status', message });

export function StatusControls({ situation }: { situation: Situation }) {
  const { isAvailable, isChatting, canSwitch } = situation;
  const { strings } = useLocalizedStrings(navigationStrings);
  const current = useAppSelector(selectCurrentStatus);
  const activeTab = useAppSelector(selectActiveTab);
  const isOverTime = useAppSelector(selectShowOverTimeMessage);
  const offersLanguages = useAppSelector(
    (state) => !selectIsMirrowMode(state) && selectIsLanguageSelectorEnabled(state),
  );
  const dispatch = useAppDispatch();
  const menu = useRef<HTMLDivElement>(null);

  // The effect event reads the label of the latest render without being a dependency. A change of
  // status while isOverTime stays true therefore does not write the message again.
  const logOverTime = useEffectEvent(() => log(`Status time exceeded in ${current.label}`));
  useEffect(() => {
    if (isOverTime) logOverTime();
  }, [isOverTime]);

  function setAvailability(entry: StatusOption) {
    log(`Set status to ${entry.label}`);
    dispatch(agentStatusActions.setAgentStatus(toAgentStatusPayload(entry)));
  }

  function switchQuickly() {
    // Going available moves the focus to the menu, so the keyboard can open it next; going on
    // break leaves the focus alone.
    if (!isAvailable) menu.current?.focus();
    // Any state other than available leads to Available, so a second click after the store has
    // updated leads to the break.
    setAvailability(statusOption(isAvailable ? AgentStatus.BusyOnBreak : AgentStatus.Available));
  }

  return (
    <section id="nav-buttons" className={styles.status} aria-label={strings.agentStatus}>
      {isChatting && <ChatIntakeToggle />}
      {canSwitch && <QuickStatusSwitchButton goOnBreak={isAvailable} activeTab={activeTab} onClick={switchQuickly} />}
      {isOverTime && <OverTimeMessage id="over-time-message" message={strings.overTimeMessage} />}
      <AgentStatusSwitcher
        current={current}
        setAvailability={setAvailability}
        canSwitch={canSwitch}
        comboboxRef={menu}
      />
      {offersLanguages && <LanguageSelector />}
    </section>
  );
}
