const isInternational = /^\D*\+[^\d\p{L}]*\d/u;

/** After a country's code, "(0)" is for calls within that country. Italy and San Marino have it in every number. */
const inlandZero = /^(\D*\+[^\d\p{L}]*(?!39|378)\d{1,3}\D*)\(0\)/u;

/** The digits to dial, with the plus that stands before the first of them; none if there is no digit. */
export function normalizePhoneNumber(text: string): string | undefined {
  const digits = text.replace(inlandZero, '$1').replace(/\D/g, '');
  if (!digits) return undefined;
  return isInternational.test(text) ? `+${digits}` : digits;
}
