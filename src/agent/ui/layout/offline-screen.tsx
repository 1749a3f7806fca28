/*
 * Shows a translated notice that the connection is gone, with an icon. It doesn't watch the
 * connection itself: whoever renders it decides when it appears and goes.
 */
import { css } from '@emotion/css';
import { StrellEmptyState } from '#kit/react/empty-state';
import { StrellIcon } from '#kit/react/icon';
import { useLocalizedStrings } from '../use-strings';
import { offlineScreenStrings } from './offline-screen.strings';

const screen = css({ display: 'flex', height: '100%' });

export function OfflineScreen() {
  const { strings } = useLocalizedStrings(offlineScreenStrings);
  return (
    <div className={screen} autotest-selector="internet-connection-error">
      <StrellEmptyState image={<StrellIcon type="ic-offline-24" />} title={strings.title} subTitle={strings.subTitle} />
    </div>
  );
}
