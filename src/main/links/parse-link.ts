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

function normalizePayload(payload: string): string {
  return decodeURIComponent(payload.replace(/^\/\/?/, '').replace(/%(\D|$)/u, encodeURIComponent));
}
