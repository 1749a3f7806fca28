/*
 * Picks a file's icon by its MIME type, from an ordered table of patterns.
 */
import type { StrellIconType } from '#kit/react/icon';

export const DEFAULT_MIME_TYPE = 'application/octet-stream';

/** The first that matches holds. */
const mimeTypePatterns: [RegExp, StrellIconType][] = [
  [/^image\/(apng|avif|gif|jpeg|png|svg\+xml|webp)$/, 'ic-file-image-32'],
  [/^application\/pdf$/, 'ic-file-pdf-32'],
  [/^text\/.*/, 'ic-file-text-32'],
  [/^application\/g?zip$/, 'ic-file-archive-32'],
  [/^application\/.*sheet.*/, 'ic-file-table-32'],
  [/^audio\/.*/, 'ic-file-audio-32'],
  [/^video\/.*/, 'ic-file-video-32'],
];

/**
 * A missing type becomes an empty string, which no pattern matches, so it gets the raw icon; so
 * does `image/tiff`, as only the listed image formats count.
 */
export function fileIconForMimeType(mimeType = ''): StrellIconType {
  return mimeTypePatterns.find(([pattern]) => pattern.test(mimeType))?.[1] ?? 'ic-file-raw-32';
}
