/**
 * Renders a value, number or text, in a badge with one of two looks.
 */
interface StrellCounterProps {
  value: number | string;
  style?: 'selected' | 'default';
}

export function StrellCounter({ value, style = 'default' }: StrellCounterProps) {
  return <span className={`strell-counter strell-counter_${style}`}>{value}</span>;
}
