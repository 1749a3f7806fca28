/*
 * Requests the count of suspended emails at once and then every five minutes, as long as the email
 * feature is on and there is no connection error. When either changes, the effect runs anew, so
 * the count is fetched right after a connection comes back.
 */
import { useEffect } from 'react';
import { appLogger } from '../../model';
import {
  emailActions,
  selectIsConfigFeatureOn,
  selectIsConnectionError,
  useAppDispatch,
  useAppSelector,
} from '../../state';

const interval = 300_000;

export function useSuspendedEmailsCounterPoll(): void {
  const dispatch = useAppDispatch();
  const isActive = useAppSelector(
    (state) => selectIsConfigFeatureOn(state, 'emailEnabled') && !selectIsConnectionError(state),
  );

  useEffect(() => {
    if (!isActive) return;
    function request() {
      try {
        dispatch(emailActions.suspendedEmailsCounterRequested(undefined));
        appLogger.info({ logContext: 'Statistics', message: 'Getting suspended emails counter' });
      } catch (error) {
        appLogger.error({
          logContext: 'Statistics',
          message: 'Failed to get suspended emails counter',
          contents: error,
        });
      }
    }
    // setInterval first fires after a full interval, so without this call the counter would stay
    // out of date for five minutes.
    request();
    const timer = setInterval(request, interval);
    return () => clearInterval(timer);
  }, [isActive, dispatch]);
}
