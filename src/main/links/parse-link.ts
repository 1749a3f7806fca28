import type { ProtocolEvent } from '#shared/channels/types';

/** Reads an argument as prefix, colon and payload. Throws when the payload can't be decoded. */
export function parseLink(argument: string): ProtocolEvent {
  const [prefix = '', ...payload] = argument.split(':');
  return { prefix: normalizePrefix(prefix), payload: normalizePayload(payload.join(':')) };
}

/** Whether it is of a known scheme or not: the host window registers its prefixes only after the start. */
export function looksLikeLink(argument: string): boolean {
  return /^-*[a-z][a-z\d+.-]+:./i.test(argument);
}

function normalizePrefix(prefix: string): string {
  return prefix.replace(/^-+/, '');
}

/** A text that can't be decoded may hold one "%" that stands for itself. */
function normalizePayload(payload: string): string {
  const text = payload.replace(/^\/\/?/, '');
  try {
    return decodeURIComponent(text);
  } catch {
    return decodeURIComponent(text.replace(/%(\D|$)/u, encodeURIComponent));
  }
}
