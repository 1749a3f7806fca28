/*
 * Shows two average durations side by side, for calls and for wrap-up, taken from the daily
 * statistics. The panel looks up the labels and the language once and hands them to both cards.
 * Each card splits its number into hours and minutes, puts the figure above the label and derives
 * the ids of both from its own.
 */
import { createLocalizedStrings, durationUnitStrings } from '../../model';
import type { DailyStatistics } from '../../state';
import { type DurationParts, splitDuration, useLocalizedStrings } from '../../ui';
import { averageTimesStrings } from './daily-statistics.strings';
import * as styles from './daily-statistics.styles';

/**
 * A part of zero is dropped, so 3600 seconds shows the hours alone and 300 the minutes alone.
 * Below one minute no part is left, and the data attribute falls back to a zero with the seconds
 * unit.
 */
function AverageTimeValue({ id, duration }: { id: string; duration: DurationParts }) {
  const parts = [duration.hours, duration.minutes].filter(({ value }) => value > 0);
  const text = parts.map(({ value, unit }) => `${value} ${unit}`).join('');
  return (
    <div
      id={`${id}-value`}
      className={styles.figure}
      data-qa-display-value={text || `0 ${createLocalizedStrings(durationUnitStrings).seconds}`}
    >
      {parts.map(({ value, unit }) => (
        <span key={unit}>
          {value} <small>{unit}</small>
        </span>
      ))}
    </div>
  );
}

function AverageTimeCard({
  id,
  value,
  label,
  language,
}: {
  id: string;
  value: number;
  label: string;
  language?: string;
}) {
  return (
    <div id={id} className={styles.card}>
      <AverageTimeValue id={id} duration={splitDuration(value, language)} />
      <div id={`${id}-label`} className={styles.label}>
        {label}
      </div>
    </div>
  );
}

/** Hidden, because the backend has no real averages yet. */
export function AverageTimesPanel({ averageCallTime, averageWrapUpTime }: DailyStatistics) {
  const { strings, language } = useLocalizedStrings(averageTimesStrings);
  return (
    <div className={styles.columns} hidden>
      <AverageTimeCard
        id="average-call-time"
        value={averageCallTime}
        label={strings.averageCallTime}
        language={language}
      />
      <AverageTimeCard
        id="average-wrap-up-time"
        value={averageWrapUpTime}
        label={strings.averageWrapUpTime}
        language={language}
      />
    </div>
  );
}
