/*
 * Compares and normalizes texts for look-ups and searches.
 */
import { compareVersions } from 'compare-versions';

export { normalizePhoneNumber } from '#shared/contact-center/phone-number';

export function equalsIgnoreCase(first: string | null | undefined, second: string | null | undefined): boolean {
  if (typeof first !== 'string' || typeof second !== 'string') return false;
  // Base sensitivity disregards accents as well as case: "José" equals "jose".
  return first.localeCompare(second, undefined, { sensitivity: 'base' }) === 0;
}

const folded = (text: string) => text.trim().toLowerCase();

/**
 * A blank part is folded to nothing and so is found in any text.
 */
export function containsIgnoreCase(text: string, part: string): boolean {
  return folded(text).includes(folded(part));
}

export function equalsTrimmedIgnoreCase(first: string, second: string): boolean {
  return folded(first) === folded(second);
}

const alphanumerics = (text?: string) => (text ?? '').replace(/[^a-z0-9]/gi, '');

/**
 * Case still counts: "A-1" equals "A1" but not "a1". Two absent texts are equal here, unlike in
 * `equalsIgnoreCase`.
 */
export function alphanumericEquals(first?: string, second?: string): boolean {
  return alphanumerics(first) === alphanumerics(second);
}

/**
 * "+49 (30) 12-3" becomes "4930123", so a number is found however it is punctuated.
 */
export function normalizeForSearch(text: string): string {
  return text.toLowerCase().replace(/[+()\-\s]/g, '');
}

export function isVersionAtLeast(version: string | undefined, minimum: string): boolean {
  try {
    // `compareVersions` throws on an empty or malformed version, which the catch turns into "not
    // recent enough".
    return compareVersions(version ?? '', minimum) >= 0;
  } catch {
    return false;
  }
}
