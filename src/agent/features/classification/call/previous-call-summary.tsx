/*
 * Shows the summary of the caller's previous call, or why there is none, in a card with the same
 * title throughout. The state that getRecentCallSummary fills is tested in a fixed order: loading,
 * then failure or an empty list, then the summary. Until any of these applies, nothing is
 * rendered.
 */
import { css } from '@emotion/css';
import { DateTime } from 'luxon';
import type { ReactNode } from 'react';
import { StrellIcon, type StrellIconType } from '#kit/react/icon';
import { fromUtcTimestamp, isToday } from '../../../model';
import { selectCallSummary, selectFirstCallDirection, useAppSelector } from '../../../state';
import { ClippedText, formatDurationUnits, SectionPanel, useLocalizedStrings } from '../../../ui';
import { previousCallSummaryStrings } from './details.strings';

/**
 * Only fills the {0} in the message. getRecentCallSummary sends no number of days, so a change
 * here does not alter the search.
 */
const daysSearched = 14;

/**
 * pre-line keeps the newlines of the summary, and the one that replaces <br> in the error text,
 * but collapses runs of spaces.
 */
const rows = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  gap: 12,
  overflowWrap: 'anywhere',
  whiteSpace: 'pre-line',
});
const message = css({ color: 'var(--text-muted)', textAlign: 'center' });
/**
 * The first fact takes the free width and may shrink, so a long agent name gets clipped while the
 * date and duration keep their size. This relies on the agent coming first.
 */
const facts = css({
  display: 'flex',
  gap: 16,
  color: 'var(--text-muted)',
  '& > div': {
    display: 'flex',
    flex: 'none',
    alignItems: 'center',
    gap: 4,
    '&:first-of-type': { flex: 1, minWidth: 0 },
  },
});

function Card({ qa, children }: { qa: string; children: ReactNode }) {
  const { strings } = useLocalizedStrings(previousCallSummaryStrings);
  return (
    <div>
      <SectionPanel
        className={rows}
        title={strings.previousCallSummary}
        titleDataQa={{ 'data-qa': `${qa}-title` }}
        dataQa={{ 'data-qa': qa }}
      >
        {children}
      </SectionPanel>
    </div>
  );
}

function Fact({
  name,
  icon,
  label,
  children,
}: {
  name: string;
  icon: StrellIconType;
  label: string;
  children: ReactNode;
}) {
  // The icon carries the label, because the fact shows no visible name beside its value.
  return (
    <div data-qa={`call-summary-${name}`}>
      <StrellIcon type={icon} ariaLabel={label} />
      {children}
    </div>
  );
}

export function PreviousCallSummary() {
  const { strings, language } = useLocalizedStrings(previousCallSummaryStrings);
  const { isLoading, isInError, callsWithSummary, summary } = useAppSelector(selectCallSummary);
  const isInbound = useAppSelector(selectFirstCallDirection) === 'inbound';

  if (isLoading) {
    return (
      <Card qa="call-summary-loading">
        <div className="strell-skeleton-animation" style={{ width: '30%', height: 16 }} />
        <div className="strell-skeleton-animation" style={{ height: 40 }} />
      </Card>
    );
  }
  // The optional chaining matters: an undefined list is not equal to 0 and falls through to null,
  // while a list known to be empty gets the message.
  if (isInError || callsWithSummary?.length === 0) {
    const text = isInError
      ? strings.troubleReceivingSummaries.replace('<br>', '\n')
      : strings.formatString(strings.noPreviousSummaries, daysSearched);
    return (
      <Card qa="call-summary-error">
        <p className={message}>{text}</p>
      </Card>
    );
  }
  if (!summary) return null;

  // Converted to local time before formatting: 23:30 UTC reads as 01:30 of the next day for an
  // agent two hours ahead.
  const date = fromUtcTimestamp(summary.callDateUtc)
    .toLocal()
    .setLocale(language ?? 'en');
  // A missing duration counts as 0. Below a minute the seconds are shown, above it they are cut
  // off: 59 stays 59, while 125 becomes 125 - 5 = 120, two minutes.
  const seconds = summary.callSecsDuration ?? 0;
  return (
    <Card qa="call-summary">
      <div className={facts}>
        <Fact name="agent" icon="ic-headphones-16" label={strings.agent}>
          <ClippedText whole={summary.lastAgentName ?? ''} maxWidth={300} />
        </Fact>
        <Fact name="date" icon={isInbound ? 'ic-incoming-call-16' : 'ic-outgoing-call-16'} label={strings.callDate}>
          {isToday(date.toJSDate()) ? date.toLocaleString(DateTime.TIME_SIMPLE) : date.toFormat(strings.dateTimeFormat)}
        </Fact>
        <Fact name="duration" icon="ic-clock-outline-16" label={strings.callDuration}>
          {formatDurationUnits(seconds < 60 ? seconds : seconds - (seconds % 60), language)}
        </Fact>
      </div>
      <p data-qa="call-summary-text" dir="auto">
        {summary.plainTextSummary}
      </p>
    </Card>
  );
}
