const graphemes = new Intl.Segmenter();

/** The first letters of a name's first and last word. Empty for a name without letters, such as a phone number, and for none. */
export function initials(name?: string | null): string {
  const words = (name ?? '').replace(/\(.*?\)/g, ' ').match(/\p{L}\S*/gu) ?? [];
  return words
    .filter((_, index) => index === 0 || index === words.length - 1)
    .map((word) => graphemes.segment(word).containing(0)?.segment.toUpperCase())
    .join('');
}

const hues = ['blue', 'green', 'orange', 'violet', 'red'];

/** The palette's hue in which a name's avatar is drawn, the same everywhere. */
export function avatarHue(name: string): string | undefined {
  if (!initials(name)) return 'gray';
  const sum = [...name].reduce((total, letter) => total + letter.charCodeAt(0), 0);
  return hues[sum % hues.length];
}
