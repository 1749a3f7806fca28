/** "1:05", or "1:01:05" from an hour on. */
export function formatDuration(seconds: number): string {
  // NaN becomes 0 through `||`, and a negative number through `max`; 3665.9 becomes 3665, shown as
  // "1:01:05".
  const whole = Math.max(0, Math.floor(seconds) || 0);
  const [hours, minutes] = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60];
  const padded = (part: number) => String(part).padStart(2, '0');
  return `${hours > 0 ? `${hours}:${padded(minutes)}` : minutes}:${padded(whole % 60)}`;
}
