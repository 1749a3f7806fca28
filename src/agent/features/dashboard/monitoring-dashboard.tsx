import { css } from '@emotion/css';
import { useCallback, useEffect } from 'react';
import { appLogger, getSessionId } from '../../model';
import { dailyStatisticsActions, useAppDispatch, useAppSelector } from '../../state';
import {
  AriaRole,
  CenteredPageLayout,
  SectionPanel,
  type TabOption,
  TabView,
  TabViewPanel,
  useLocalizedStrings,
} from '../../ui';
import { DailyStatisticsPanel } from './daily-statistics';
import { DialOutButton, selectIsDialOutOffered } from './dial-out-button';
import { monitoringDashboardStrings } from './monitoring-dashboard.strings';
import { QueueStatisticsPanel } from './queue-table';
import { useSuspendedEmailsCounterPoll } from './use-suspended-emails-counter-poll';

const panel = css({ height: '100%' });
const container = css({ minWidth: 'min(588px, 100%)', padding: '16px 0' });
const card = css({ padding: '20px 20px 8px' });

/** What an agent watches between interactions. */
export function MonitoringDashboard() {
  const { strings } = useLocalizedStrings(monitoringDashboardStrings);
  const isDialOutOffered = useAppSelector(selectIsDialOutOffered);
  const dispatch = useAppDispatch();
  useSuspendedEmailsCounterPoll();

  const getDailyStatistics = useCallback(() => {
    dispatch(dailyStatisticsActions.dailyStatisticsRequested());
    appLogger.info({ logContext: 'Statistics', message: 'Getting daily statistics' });
  }, [dispatch]);

  const sessionId = getSessionId();
  useEffect(() => {
    if (sessionId) getDailyStatistics();
  }, [sessionId, getDailyStatistics]);

  const tabs: TabOption[] = [
    { id: 'queue-statistics-tab', text: strings.queueStatistics },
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
                action={isDialOutOffered && <DialOutButton text={strings.dialOut} />}
                ariaLabels={{
                  nav: strings.workAndStatistics,
                  tabs: strings.monitoring,
                  actions: strings.newInteraction,
                }}
              >
                <TabViewPanel id="queue-statistics-content">
                  <QueueStatisticsPanel />
                </TabViewPanel>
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
