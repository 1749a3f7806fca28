/** The number of a `tel:` link, without its separators and parameters; none if it holds anything else. */
export function phoneNumberOf(payload: string): string | undefined {
  const number = payload.replace(/[;?].*/s, '').replace(/[\s()./-]/g, '');
  return /^\+?[\d*#]+$/.test(number) ? number : undefined;
}
