import { getBrowserLanguage } from '../../model';

/** With the digit grouping of the browser's language. */
export const formatNumber = (value: number): string => value.toLocaleString(getBrowserLanguage());
