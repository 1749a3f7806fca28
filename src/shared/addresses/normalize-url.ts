/** A link that was written without its scheme is a secure one. */
export function normalizeUrl(link: string): string {
  return /^http/i.test(link) ? link : `https://${link}`;
}
