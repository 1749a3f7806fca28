/** To the hundredth that is nearest to the exact stored value: 1.005 lies just below, and gives 1. */
export function roundToHundredths(value: number): number {
  return Number(value.toFixed(2));
}

type Duration = Record<'days' | 'hours' | 'minutes' | 'seconds', number>;

interface IntlWithDurations {
  DurationFormat: new (language: string | undefined, options: object) => { format(duration: Duration): string };
}

function fixedForm({ days, hours, minutes, seconds }: Duration): string {
  const fields = days > 0 || hours > 0 ? [hours, minutes, seconds] : [minutes, seconds];
  return (days > 0 ? `${days}d ` : '') + fields.map((field) => String(field).padStart(2, '0')).join(':');
}

/** @param text "H:MM:SS", with any number of hours and perhaps a fraction. Another text stays as it is. */
export function formatDurationText(text: string, language?: string): string {
  const match = /^(\d+):(\d+):(\d+)(\.\d*)?$/.exec(text);
  if (!match) return text;
  const [allHours = 0, minutes = 0, seconds = 0] = match.slice(1, 4).map(Number);
  const duration = { days: Math.floor(allHours / 24), hours: allHours % 24, minutes, seconds };
  try {
    return new (Intl as unknown as IntlWithDurations).DurationFormat(language, {
      style: 'digital',
      fractionalDigits: 0,
      days: 'narrow',
      daysDisplay: 'auto',
      hoursDisplay: allHours > 0 ? 'always' : 'auto',
    }).format(duration);
  } catch {
    return fixedForm(duration);
  }
}
