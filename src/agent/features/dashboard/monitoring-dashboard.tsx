/*
 * Lays out the agent's start page as tabs for queues, suspended e-mails and daily statistics, with
 * buttons for starting a new interaction beside them. The component reads a few flags and a count
 * from the store, and these decide which tabs and buttons exist. The panels inside get their own
 * data, except that the daily statistics receive their request function from here. Polling for the
 * number of suspended e-mails runs at this level, so it doesn't depend on which tab is open.
 */
import { css } from '@emotion/css';
import { useCallback, useEffect } from 'react';
import { StrellCounter } from '#kit/react/counter';
import { appLogger, getSessionId } from '../../model';
import {
  dailyStatisticsActions,
  selectIsEmailEnabled,
  selectSuspendedEmailsCount,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import {
  AriaRole,
  CenteredPageLayout,
  SectionPanel,
  type TabOption,
  TabView,
  TabViewPanel,
  useLocalizedStrings,
} from '../../ui';
import { NewEmailButton, SuspendedEmailList } from '../email';
import { DailyStatisticsPanel } from './daily-statistics';
import { DialOutButton, selectIsDialOutOffered } from './dial-out-button';
import { monitoringDashboardStrings } from './monitoring-dashboard.strings';
import { QueueStatisticsPanel } from './queue-table';
import { useSuspendedEmailsCounterPoll } from './use-suspended-emails-counter-poll';

const panel = css({ height: '100%' });
const container = css({ minWidth: 'min(588px, 100%)', padding: '16px 0' });
const row = css({ display: 'flex', alignItems: 'center', gap: 8 });
const card = css({ padding: '20px 20px 8px', '@media (max-width: 800px)': { padding: '12px 12px 4px' } });

/** What an agent watches between interactions. */
export function MonitoringDashboard() {
  const { strings } = useLocalizedStrings(monitoringDashboardStrings);
  // Governs the whole action area, so during a call or chat the new e-mail button goes away along
  // with the dial-out button.
  const isDialOutOffered = useAppSelector(selectIsDialOutOffered);
  const isEmailEnabled = useAppSelector(selectIsEmailEnabled);
  const suspendedCount = useAppSelector(selectSuspendedEmailsCount);
  const dispatch = useAppDispatch();
  useSuspendedEmailsCounterPoll();

  // Memoised because the effect below and two effects in DailyStatisticsPanel depend on it. A new
  // function on each render would make them all run again and send a request every time.
  const getDailyStatistics = useCallback(() => {
    dispatch(dailyStatisticsActions.dailyStatisticsRequested());
    appLogger.info({ logContext: 'Statistics', message: 'Getting daily statistics' });
  }, [dispatch]);

  // Read during rendering and not from the store, so a changed session is noticed at the next
  // render. Without a session id the effect asks for nothing, and a new id triggers a fresh
  // request.
  const sessionId = getSessionId();
  useEffect(() => {
    if (sessionId) getDailyStatistics();
  }, [sessionId, getDailyStatistics]);

  // The counter inside the tab is a separate element, so the label for assistive technology spells
  // the number out, with the word for e-mails after it.
  const suspendedTab: TabOption = {
    id: 'suspended-emails-tab',
    ariaLabel: `${strings.assignedEmails}, ${suspendedCount} ${strings.emails}`,
    render: (isActive) => (
      <span className={row} style={{ gap: 5 }}>
        {strings.assignedEmails}
        <StrellCounter value={suspendedCount} style={isActive ? 'selected' : 'default'} />
      </span>
    ),
  };
  // The e-mail setting affects only the first button; dialling out is offered without it.
  const newInteraction = (
    <div className={row}>
      {isEmailEnabled && <NewEmailButton />}
      <DialOutButton text={strings.dialOut} />
    </div>
  );
  // The suspended tab exists only while its count is above 0: two tabs at 0, three from 1 on. Its
  // panel below is rendered under the same condition, and the two must change together, or a tab
  // would lack its content. The panels also follow the order of this list.
  const tabs: TabOption[] = [
    { id: 'queue-statistics-tab', text: strings.queueStatistics },
    ...(suspendedCount > 0 ? [suspendedTab] : []),
    { id: 'daily-statistics-tab', text: strings.dailyStatistics },
  ];

  return (
    <CenteredPageLayout>
      <div id="monitoring-tabpanel" className={panel} role={AriaRole.Tabpanel} aria-labelledby="monitoring-tab">
        <main id="dashboard">
          <div className={container} data-skip-index={1}>
            <SectionPanel id="tabs" className={card}>
              <TabView
                id="dashboard"
                tabs={tabs}
                action={isDialOutOffered && newInteraction}
                ariaLabels={{
                  nav: strings.workAndStatistics,
                  tabs: strings.monitoring,
                  actions: strings.newInteraction,
                }}
              >
                <TabViewPanel id="queue-statistics-content">
                  <QueueStatisticsPanel />
                </TabViewPanel>
                {suspendedCount > 0 && (
                  <TabViewPanel id="suspended-emails-content">
                    <div data-skip-index={0}>
                      <SuspendedEmailList />
                    </div>
                  </TabViewPanel>
                )}
                <TabViewPanel id="daily-statistics-content">
                  <DailyStatisticsPanel getDailyStatistics={getDailyStatistics} />
                </TabViewPanel>
              </TabView>
            </SectionPanel>
          </div>
        </main>
      </div>
    </CenteredPageLayout>
  );
}
