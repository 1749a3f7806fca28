const isInternational = /^\D*\+[^\d\p{L}+]*\d/u;

/** After a whole country's code, "(0)" is for calls within that country. In the first five it belongs to the number. */
const inlandZero =
  /^(\D*(?:\+[^\d\p{L}+]*|00\D*)(?!39|225|229|242|378)(?:[17]|2[07]|3[0-469]|4[013-9]|5[1-8]|6[0-6]|8[1246]|9[0-58]|\d{3})\D*)\(0\)/u;

/** The digits to dial, with the plus that stands before the first of them; none if there is no digit. */
export function normalizePhoneNumber(text: string): string | undefined {
  const digits = text.replace(inlandZero, '$1').replace(/\D/g, '');
  if (!digits) return undefined;
  return isInternational.test(text) ? `+${digits}` : digits;
}
