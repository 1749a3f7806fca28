import { selectEmailLanguage, useAppSelector } from '../../../state';
import { useLocalizedStrings } from '../../../ui';
import { emailTranslations } from './email.strings';

export type { EmailTexts } from './en';

/** The texts follow the application's language; `language` is for dates. */
export function useEmailTranslations() {
  const { strings: translations } = useLocalizedStrings(emailTranslations);
  return { translations, language: useAppSelector(selectEmailLanguage) };
}
