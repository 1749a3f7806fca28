import { StrellIcon } from '#kit/react/icon';
import { storeLanguage } from '../../model';
import { appActions, selectAppConfigState, useAppDispatch, useAppSelector } from '../../state';
import { CompactDropdown, colours, useLocalizedStrings } from '../../ui';
import { navigationStrings } from './top-bar.strings';
import * as styles from './top-bar.styles';

const languageDisplayNames = { 'en-GB': 'English (UK)', 'fr-CA': 'Français (Canada)' };

const icon = <StrellIcon type="ic-globe-16" style={{ color: colours.icon.default }} />;

export function LanguageSelector() {
  const { strings, language = '' } = useLocalizedStrings(navigationStrings);
  const version = useAppSelector((state) => selectAppConfigState(state).appVersion);
  const dispatch = useAppDispatch();

  const languages = Object.entries(languageDisplayNames).map(([id, value]) => ({
    id,
    value,
    icon,
    action() {
      storeLanguage(id);
      dispatch(appActions.setLanguage(id));
    },
  }));
  const rest = [
    {
      id: 'version',
      value: `${strings.currentVersion}: ${version}`,
      nonSelectable: true,
      hide: !version,
      customClass: styles.version,
    },
    // Keeps the globe in the trigger while the language is none of those offered.
    { id: language, value: '', icon, hide: true },
  ];
  return (
    <CompactDropdown
      id="language-selector"
      options={[languages, rest]}
      selectedValue={language}
      triggerAriaLabel={strings.language}
    />
  );
}
