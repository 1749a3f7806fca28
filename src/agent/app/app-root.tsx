import { css } from '@emotion/css';
import { useEffect } from 'react';
import { Subscription } from 'rxjs';
import { clearSession } from '../features/session';
import { appLogger } from '../model';
import {
  appConfigActions,
  errorActions,
  selectAppConfig,
  selectIsMirrowMode,
  selectKessaInterop,
  useAppDispatch,
  useAppSelector,
  useAppStore,
} from '../state';
import { CallBarContainer } from './call-bar-container';
import { ErrorBar } from './error-bar';
import { redirectAfterLeave } from './leave-redirect';
import { useReporting } from './reporting/use-reporting';
import { ContactCenterNavigation } from './top-bar/top-bar';

const column = css({ display: 'flex', flexDirection: 'column', width: '100%', height: '100%', minWidth: 0 });

function useHostSignals(): void {
  const { appQuit$, leave$, offline$, online$ } = useAppSelector(selectKessaInterop);
  const dispatch = useAppDispatch();

  useEffect(() => {
    const group = new Subscription();

    function quit() {
      appLogger.info({ logContext: 'Authentication', message: 'Clearing session before quit/logout' });
      void clearSession();
    }

    function leave() {
      appLogger.info({ logContext: 'Authentication', message: 'Leaving application' });
      group.unsubscribe();
      // A page that goes away drops the requests that end the session.
      void clearSession().then(redirectAfterLeave);
    }

    group.add(appQuit$.subscribe(quit));
    group.add(leave$.subscribe(leave));
    group.add(offline$.subscribe(() => dispatch(errorActions.showNoConnectionError({ type: 'noInternetConnection' }))));
    group.add(online$.subscribe(() => dispatch(errorActions.hideNoConnectionError())));
    return () => group.unsubscribe();
  }, [appQuit$, leave$, offline$, online$, dispatch]);
}

/** The bars above the view that the embedder shows, and the reactions to the host. Stays mounted while signed in. */
export function AppRoot() {
  const store = useAppStore();
  const isMirrowMode = useAppSelector(selectIsMirrowMode);
  useReporting();
  useHostSignals();

  // A load turns chat and e-mail off until it is done, and an e-mail assigned meanwhile would be dropped.
  useEffect(() => {
    if (!selectAppConfig(store.getState())) store.dispatch(appConfigActions.appConfigRequested());
  }, [store]);

  return (
    <div className={column}>
      {/* The desktop's frame shows it in every area. */}
      {!isMirrowMode && <ErrorBar />}
      <CallBarContainer />
      <ContactCenterNavigation />
    </div>
  );
}
