import { normalizePhoneNumber } from '#shared/contact-center/phone-number';

/** A pause, an extension or a parameter: none of them belongs to the number. */
const afterNumber = /([,;?#]|(p|w|x|ext)[\s.:]*(?=\d)).*/is;
const digitsAndSeparators = /^[\d\s\p{Cf}\p{Pd}+()./]*$/u;

/** The number of a `tel:` link; none if it holds anything that can't be dialled. */
export function phoneNumberOf(payload: string): string | undefined {
  const number = payload.replace(afterNumber, '');
  return digitsAndSeparators.test(number) ? normalizePhoneNumber(number) : undefined;
}
