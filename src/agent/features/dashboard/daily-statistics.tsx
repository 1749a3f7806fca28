/*
 * Shows an agent's figures for the day: averages, time per status and call counters, all read from
 * one statistics object in the store. The outer panel selects that object and spreads it into
 * three sub-panels, which pick their fields and look up their own labels. It doesn't fetch
 * anything itself but calls the function it is given, once on mounting and again whenever it comes
 * back into view. New figures then arrive through the store and render the panels again.
 */
import { cx } from '@emotion/css';
import { useEffect, useRef } from 'react';
import { type DailyStatistics, selectDailyStatistics, useAppSelector } from '../../state';
import { formatDuration, formatNumber, splitDuration, useLocalizedStrings } from '../../ui';
import { AverageTimesPanel } from './average-times';
import { callCountersStrings, statusTimeMinutesStrings, statusTimeTotalsStrings } from './daily-statistics.strings';
import * as styles from './daily-statistics.styles';

/**
 * Renders the same total twice: once as a sentence for screen readers, once as a compact label and
 * figure that are hidden from them, so that nothing is read out double.
 */
function StatusTimeTotal({ id, name, value }: { id: string; name: string; value: number }) {
  const { strings, language } = useLocalizedStrings(statusTimeMinutesStrings);
  const { hours, minutes } = splitDuration(value, language);
  // Seconds are blanked to match the visible figure, which stops at minutes: 3925 formats as
  // 01:05:25, loses its last two characters and becomes 01:05:00. From 0 to 59 the text is "0
  // minutes" in the current language.
  const spoken = value >= 60 ? `${formatDuration(value).slice(0, -2)}00` : `0 ${strings.minutes}`;
  return (
    <div id={id} className={styles.total}>
      <span className="strell-sr-only">{`${name} ${spoken}`}</span>
      <span id={`${id}-label`} className={styles.label} aria-hidden>
        {name}
      </span>
      <span id={`${id}-value`} className={styles.totalValue} aria-hidden>
        {hours.value > 0 && `${hours.value}${hours.unit}`}
        {` ${minutes.value}${minutes.unit}`}
      </span>
    </div>
  );
}

function StatusTimeTotalsPanel(totals: DailyStatistics) {
  const { strings } = useLocalizedStrings(statusTimeTotalsStrings);
  return (
    <div className={styles.columns}>
      <div className={styles.column}>
        <StatusTimeTotal
          id="total-available-time"
          name={strings.totalAvailableTime}
          value={totals.totalAvailableTime}
        />
        <StatusTimeTotal id="total-wrap-up-time" name={strings.totalWrapupTime} value={totals.totalWrapUpTime} />
        <StatusTimeTotal id="total-not-ready-time" name={strings.totalNotReadyTime} value={totals.totalNotReadyTime} />
      </div>
      <div className={styles.column}>
        <StatusTimeTotal id="total-on-call-time" name={strings.totalOnCallTime} value={totals.totalOnCallTime} />
        <StatusTimeTotal id="total-on-break-time" name={strings.totalOnBreakTime} value={totals.totalOnBreakTime} />
        <StatusTimeTotal id="total-on-other-time" name={strings.totalOnOtherTime} value={totals.totalOnOtherTime} />
      </div>
    </div>
  );
}

/**
 * A counter is healthy unless told otherwise. An unhealthy one gets the error colour on its figure
 * and, through the data attribute, on the bar below it.
 */
function CounterCard({
  id,
  value,
  label,
  isHealthy = true,
}: {
  id: string;
  value: number;
  label: string;
  isHealthy?: boolean;
}) {
  const count = formatNumber(value);
  return (
    <div id={id} className={styles.card}>
      <span className="strell-sr-only">{`${count} ${label}`}</span>
      <div
        id={`${id}-value`}
        className={cx(styles.figure, !isHealthy && styles.badFigure)}
        aria-hidden
        data-qa-display-value={count}
      >
        {count}
      </div>
      <div id={`${id}-label`} className={styles.label} aria-hidden data-qa-display-value={label}>
        {label}
      </div>
      <div id={`${id}-health`} className={styles.health} data-qa-is-bad={!isHealthy} />
    </div>
  );
}

/**
 * Only missed calls are judged: 0 is healthy, and a single one already turns the card to the error
 * colour.
 */
function CallCountersPanel({ callsHandled, transferOut, missedCalls }: DailyStatistics) {
  const { strings } = useLocalizedStrings(callCountersStrings);
  return (
    <div className={styles.columns}>
      <CounterCard id="calls-handled" value={callsHandled} label={strings.callsHandled} />
      <CounterCard id="transfer-out" value={transferOut} label={strings.transferOut} />
      <CounterCard id="missed-calls" value={missedCalls} label={strings.missedCalls} isHealthy={missedCalls === 0} />
    </div>
  );
}

/**
 * The caller must pass a function that keeps its identity between renders. Both effects depend on
 * it, so a new one each time would send another request and rebuild the observer on every render.
 */
export function DailyStatisticsPanel({ getDailyStatistics }: { getDailyStatistics: () => void }) {
  const statistics = useAppSelector(selectDailyStatistics);
  const panel = useRef<HTMLDivElement>(null);

  useEffect(() => getDailyStatistics(), [getDailyStatistics]);
  // The desktop only hides it while the agent looks at another area.
  useEffect(() => {
    // An observer also reports once right after it starts. With false as the start value that
    // first report sends nothing, since the effect above has already asked. Reports of shown,
    // hidden, shown therefore lead to one extra request, at the last.
    let wasHidden = false;
    const visibility = new IntersectionObserver(([entry]) => {
      if (wasHidden && entry?.isIntersecting) getDailyStatistics();
      // Updated after the check, because the check needs the state from the previous report.
      wasHidden = !entry?.isIntersecting;
    });
    if (panel.current) visibility.observe(panel.current);
    return () => visibility.disconnect();
  }, [getDailyStatistics]);

  return (
    <div ref={panel} className={styles.panel}>
      <AverageTimesPanel {...statistics} />
      <StatusTimeTotalsPanel {...statistics} />
      <CallCountersPanel {...statistics} />
    </div>
  );
}
