/*
 * Renders the home tab followed by the tabs of the current interaction. A click stores the route
 * as the active tab, and the selector hands it back to the home tab and to InteractionNavTabs. The
 * arrow keys move the focus among the links, and isFocused records that the keyboard is in use,
 * which the home tab needs to choose its tabIndex.
 */
import { cx } from '@emotion/css';
import { useRef, useState } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import { AgentRoute, appLogger } from '../../model';
import { agentStatusActions, selectActiveTab, useAppDispatch, useAppSelector } from '../../state';
import {
  AriaRole,
  applyFocusRing,
  FocusTargetId,
  navTabStyle,
  RouteLink,
  useDesignTokens,
  useLocalizedStrings,
} from '../../ui';
import { InteractionNavTabs } from './interaction-tabs';
import type { Situation } from './situation';
import { navigationStrings } from './top-bar.strings';
import * as styles from './top-bar.styles';

function HomeIcon({ isActive }: { isActive: boolean }) {
  const { text, icon } = useDesignTokens().colours;
  return <StrellIcon type="ic-home-18" style={{ color: isActive ? text.default : icon.interactive }} />;
}

export function TabRow({ situation }: { situation: Situation }) {
  const { strings } = useLocalizedStrings(navigationStrings);
  const activeTab = useAppSelector(selectActiveTab);
  const dispatch = useAppDispatch();
  // Set by the arrow and Tab keys, not by the mouse. React lets blur events bubble, so a blur on
  // any link inside the row resets it too.
  const [isFocused, setFocused] = useState(false);
  const ref = useRef<HTMLDivElement>(null);
  // The links are the stops. With the loop, ArrowLeft on the home tab goes to the last tab of the
  // row.
  useRovingFocus({ ref, selector: 'a', loop: true, orientation: 'horizontal' });

  const { hasLiveInteraction } = situation;
  // No active tab counts as the dashboard, so the home tab is selected before a route has been
  // chosen.
  const isDashboardActive = !activeTab || activeTab === AgentRoute.Statistics;

  // Records and logs the choice only; the link takes care of the navigation through its own
  // target.
  function updateActiveTab(route: AgentRoute) {
    dispatch(agentStatusActions.setActiveTab(route));
    appLogger.info({ logContext: 'Navigation', message: `User navigating to ${route}` });
  }

  // The row takes focus from code but is no Tab stop. The home link is one only while it is the
  // active tab, an interaction is live and isFocused is false.
  return (
    <div
      ref={ref}
      id={FocusTargetId.NavTabs}
      className={styles.tabRow}
      tabIndex={-1}
      role={hasLiveInteraction ? AriaRole.Navigation : undefined}
      aria-label={hasLiveInteraction ? strings.myLiveInteractions : undefined}
      onKeyDown={({ key }) => ['ArrowLeft', 'ArrowRight', 'Tab'].includes(key) && setFocused(true)}
      onBlur={() => setFocused(false)}
    >
      <div className={styles.tabs} role={AriaRole.Tablist} aria-label={strings.interactionDetails}>
        <div
          id="dashboard-nav-tab"
          className={cx(navTabStyle, styles.home)}
          data-qa="nav-tab"
          data-qa-tab-name="Dashboard"
          data-qa-active={isDashboardActive}
        >
          <RouteLink
            ref={applyFocusRing}
            id="monitoring-tab"
            to={AgentRoute.Statistics}
            role={AriaRole.Tab}
            ariaSelected={isDashboardActive}
            ariaLabel={strings.home}
            ariaControls="monitoring-tabpanel"
            tabIndex={!isFocused && hasLiveInteraction && isDashboardActive ? 0 : -1}
            onClick={() => updateActiveTab(AgentRoute.Statistics)}
          >
            <HomeIcon isActive={isDashboardActive} />
          </RouteLink>
        </div>
        <div id="contact-center-nav-tabs" className={styles.tabs}>
          <InteractionNavTabs
            situation={situation}
            activeTab={activeTab}
            updateActiveTab={updateActiveTab}
            isFocused={isFocused}
          />
        </div>
      </div>
    </div>
  );
}
