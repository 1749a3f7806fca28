/** What the main process takes of a page's entry. */
export const longestLogText = 256 * 1024;

export function cutLogText(text: string): string {
  return text.length > longestLogText ? `${text.slice(0, longestLogText - 1).replace(/\p{Surrogate}$/u, '')}…` : text;
}
