import { getStoredLanguage } from '../../model';

/** With the digit grouping of the chosen language. */
export const formatNumber = (value: number, language = getStoredLanguage()): string => value.toLocaleString(language);
