/*
 * Detects and removes the response headers that keep a page out of a frame. GuestNavigation
 * replaces a response's headers only when forbidsFraming finds something.
 */
import type { Protocol } from 'devtools-protocol';

type Header = Protocol.Fetch.HeaderEntry;

const isNamed = (pattern: RegExp) => (header: Header) => pattern.test(header.name);
const isFrameOptions = isNamed(/^x-frame-options$/i);
const isPolicy = isNamed(/^content-security-policy$/i);
/**
 * A comma ends a directive too, since one header may hold several policies. The separator in front
 * is kept: `default-src 'self'; frame-ancestors 'none'` becomes `default-src 'self';`.
 */
const ancestorsDirective = /(^|[;,])\s*frame-ancestors(\s[^;,]*)?(?=$|[;,])/gi;

export function forbidsFraming(headers: Header[]): boolean {
  // `search` ignores the position that a global pattern remembers, whereas `test` could start in
  // the middle of the next header.
  return headers.some(
    (header) => isFrameOptions(header) || (isPolicy(header) && header.value.search(ancestorsDirective) >= 0),
  );
}

/** The rest of the page's policy stays in force. */
export function allowFraming(headers: Header[]): Header[] {
  return headers
    .filter((header) => !isFrameOptions(header))
    .map((header) =>
      isPolicy(header) ? { ...header, value: header.value.replace(ancestorsDirective, '$1') } : header,
    );
}
