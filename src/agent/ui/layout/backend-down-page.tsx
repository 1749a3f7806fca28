/*
 * Fills the page with a warning icon and a translated message, in the language that its caller
 * passes in.
 */
import { css } from '@emotion/css';
import { StrellButton } from '#kit/react/button';
import { StrellIcon } from '#kit/react/icon';
import { useStringTable } from '../use-strings';
import { errorPageStrings } from './backend-down-page.strings';

const backendDownPageStyle = css({ marginTop: '10vh' });

/**
 * The button appears only with `reload`. It loads the whole document again, so state held in
 * memory is lost.
 */
export function BackendDownPage({ language, reload }: { language: string; reload?: boolean }) {
  const strings = useStringTable(errorPageStrings, language);
  return (
    <main className={`strell-empty ${backendDownPageStyle}`}>
      <StrellIcon type="ic-warning-24" />
      <h1>{strings.errorText}</h1>
      {reload && <StrellButton size="narrow" text={strings.linkText} onClick={() => location.reload()} />}
    </main>
  );
}
