/*
 * Renders the two metric cards above the queue table, both built on the same frame with a large
 * count on top and a smaller line below. Their figures come from store selectors. The total card
 * also keeps the global statistics polled for as long as it is mounted; the other card just reads.
 * Most texts exist twice, once for screen readers and once for the eye, and a change to one
 * usually needs the same change in the other.
 */
import { cx } from '@emotion/css';
import { type ReactNode, useEffect } from 'react';
import {
  globalStatisticsActions,
  selectGlobalStatistics,
  selectQueuesExceeding,
  selectTotalQueues,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { formatDurationUnits, formatNumber, useLocalizedStrings } from '../../ui';
import { queuesExceedingTileStrings, totalQueuesTileStrings } from './queue-tiles.strings';
import * as styles from './queue-tiles.styles';
import { ExceededClock, exceeding, spokenWait } from './wait-time';

function MetricCard({ id, major, minor }: { id: string; major: ReactNode; minor: ReactNode }) {
  return (
    <div id={id} className={styles.card}>
      <div className={styles.major}>{major}</div>
      <div className={styles.minor}>{minor}</div>
    </div>
  );
}

interface CountProps {
  id: string;
  labelId: string;
  count: number;
  label: string;
  isBad?: boolean;
}

/**
 * The hidden span is read as one phrase, while the visible copy is aria-hidden so that it isn't
 * read a second time. The data-qa value holds the bare count, not the number as formatted for
 * display.
 */
function Count({ id, labelId, count, label, isBad }: CountProps) {
  return (
    <>
      <span className="strell-sr-only">{`${formatNumber(count)} ${label}`}</span>
      <div id={id} aria-hidden data-qa-display-value={`${count} ${label}`}>
        <span id={`${id}-value`} className={cx(styles.figure, isBad && exceeding)}>
          {formatNumber(count)}
        </span>{' '}
        <span id={labelId} className={styles.label}>
          {label}
        </span>
      </div>
    </>
  );
}

export function TotalQueuesMetricCard() {
  const { strings } = useLocalizedStrings(totalQueuesTileStrings);
  const { total } = useAppSelector(selectTotalQueues);
  const { totalServiceLevel } = useAppSelector(selectGlobalStatistics);
  const dispatch = useAppDispatch();

  // Polling starts on mount and stops on unmount. The poll is shared through the store, so with
  // two such cards mounted, the first to go would stop it for both. The void makes the cleanup
  // return nothing, as React expects.
  useEffect(() => {
    dispatch(globalStatisticsActions.globalStatisticsPollStart());
    return () => void dispatch(globalStatisticsActions.globalStatisticsPollStop());
  }, [dispatch]);

  // One string for both the spoken text and the data-qa value; the visible copy below is split
  // into spans with ids of their own.
  const level = `${strings.globalTotalServiceLevel} ${totalServiceLevel}%`;
  return (
    <MetricCard
      id="total-queues-metrics"
      major={<Count id="total-queues" labelId="total-queues-label" count={total} label={strings.totalQueues} />}
      minor={
        <>
          <span className="strell-sr-only">{level}</span>
          <div id="total-service-level" className="strell-truncate" aria-hidden data-qa-display-value={level}>
            <span id="total-service-level-label">{strings.globalTotalServiceLevel}</span>{' '}
            <span className={styles.strong}>
              <span id="total-service-level-percentage">{totalServiceLevel}</span>%
            </span>
          </div>
        </>
      }
    />
  );
}

export function QueuesExceedingMetricCard() {
  const { strings, language } = useLocalizedStrings(queuesExceedingTileStrings);
  const { queuesExceeding, longestWait, longestWaitQueueName: name } = useAppSelector(selectQueuesExceeding);
  // One queue over its limit is enough. This flag drives the error colour of the count and of the
  // wait, the clock icon and the extra spoken words, so these appear and vanish together.
  const isBad = queuesExceeding > 0;
  const wait = formatDurationUnits(longestWait, language);
  const queue = `${strings.queue}: ${name}`;

  // For two exceeding queues with Billing waiting longest, the spoken text is the longest wait,
  // then "wait time exceeding Queue: Billing". With none exceeding it ends after the wait, and the
  // wait is drawn in the plain strong style. The visible queue part is left out when there is no
  // name.
  return (
    <MetricCard
      id="queues-exceeding-threshold-metric-card"
      major={
        <Count
          id="queues-exceeding-threshold"
          labelId="queues-exceeding-label"
          count={queuesExceeding}
          label={strings.queuesExceedingThreshold}
          isBad={isBad}
        />
      }
      minor={
        <>
          <span className="strell-sr-only">
            {`${strings.longestWait}: ${spokenWait(longestWait, strings.seconds)}`}
            {isBad && ` ${strings.waitTimeExceeding} ${queue}`}
          </span>
          <div
            id="longest-queue"
            className={styles.longest}
            aria-hidden
            data-qa-display-value={`${strings.longestWait}: ${wait} ${queue}`}
          >
            <span className="strell-truncate">
              <span id="longest-wait-label">{strings.longestWait}</span>:{' '}
              <span id="longest-wait-value" className={isBad ? exceeding : styles.strong}>
                {isBad && <ExceededClock tooltip={strings.waitTimeExceeded} />}
                {wait}
              </span>
            </span>
            {name && (
              <span className="strell-truncate" title={name}>
                <span id="longest-queue-label">{strings.queue}</span>:{' '}
                <span id="longest-queue-value" className={styles.strong}>
                  {name}
                </span>
              </span>
            )}
          </div>
        </>
      }
    />
  );
}
