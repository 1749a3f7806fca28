/*
 * Assembles the top bar and starts what it needs. TopBar derives the situation once and hands the
 * same record to the tabs, the cancel button and the status controls, so they agree within a
 * render. On mounting it requests the custom statuses, and it keeps the e-mail language in step
 * with the display language.
 */
import { useEffect } from 'react';
import { shallowEqual } from 'react-redux';
import { EmailActionPanelHost } from '../../features/email';
import { resolveEmailLanguage } from '../../model';
import {
  customStatusesActions,
  emailActions,
  selectEmailLanguage,
  selectLanguage,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { AriaRole, ErrorBoundary } from '../../ui';
import { CancelStepButton } from './cancel-step-button';
import { selectSituation } from './situation';
import { StatusControls } from './status-controls';
import { TabRow } from './tab-row';
import * as styles from './top-bar.styles';

function useEmailLanguageSync(): void {
  const language = useAppSelector(selectLanguage);
  const emailLanguage = useAppSelector(selectEmailLanguage);
  const dispatch = useAppDispatch();
  // Stays empty while no language is known, and the effect then leaves the e-mail language alone.
  const wanted = language && resolveEmailLanguage(language);

  // The dispatch changes emailLanguage and runs the effect again, and the comparison ends the
  // cycle there. A differing value set elsewhere is replaced as well.
  useEffect(() => {
    if (wanted && wanted !== emailLanguage) dispatch(emailActions.setLanguage(wanted));
  }, [wanted, emailLanguage, dispatch]);
}

function TopBar() {
  const situation = useAppSelector(selectSituation, shallowEqual);
  const dispatch = useAppDispatch();
  useEmailLanguageSync();

  useEffect(() => {
    dispatch(customStatusesActions.customStatusRequested());
  }, [dispatch]);

  return (
    <div className={styles.banner} role={AriaRole.Banner}>
      <div id="contact-center-navigation" className={styles.bar}>
        <TabRow situation={situation} />
        <CancelStepButton situation={situation} />
        {situation.isEmailing && <EmailActionPanelHost />}
        <StatusControls situation={situation} />
      </div>
    </div>
  );
}

/**
 * A boundary catches only errors from components below it, so the hooks live in TopBar and not
 * here.
 */
export function ContactCenterNavigation() {
  return (
    <ErrorBoundary>
      <TopBar />
    </ErrorBoundary>
  );
}
