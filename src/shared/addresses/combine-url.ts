/** Joins addresses or paths with "/". Each part loses one leading and one trailing "/", the first part too. */
export function combineUrl(...parts: (string | null | undefined)[]): string {
  return parts
    .filter((part): part is string => Boolean(part))
    .map((part) => part.replace(/^\//, '').replace(/\/$/, ''))
    .reduce((joined, part) => (joined ? `${joined}/${part}` : part), '');
}
