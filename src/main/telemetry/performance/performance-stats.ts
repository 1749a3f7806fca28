export interface PerformanceStats {
  min: number;
  max: number;
  avg: number;
  median: number;
  percentile75: number;
  percentile90: number;
  count: number;
}

function percentile(sorted: readonly number[], share: number): number {
  const position = (sorted.length - 1) * share;
  const base = Math.floor(position);
  const [below = 0, above = below] = sorted.slice(base, base + 2);
  return below + (position - base) * (above - below);
}

export function getAverageStats(values: readonly number[]): PerformanceStats | undefined {
  if (values.length === 0) return undefined;
  const sorted = values.toSorted((one, other) => one - other);
  return {
    min: percentile(sorted, 0),
    max: percentile(sorted, 1),
    avg: Math.round(values.reduce((sum, value) => sum + value) / values.length),
    median: percentile(sorted, 0.5),
    percentile75: percentile(sorted, 0.75),
    percentile90: percentile(sorted, 0.9),
    count: values.length,
  };
}
