import { useEffect } from 'react';
import { appLogger } from '../../model';
import { selectAppConfig, selectAppInsightsConfig, selectIsMirrowMode, useAppSelector } from '../../state';

/** Starts an SDK once its code has arrived, unless the clean-up that is returned has run before. */
function startWhenLoaded<Sdk>(loading: Promise<Sdk>, start: (sdk: Sdk) => () => void, failure: string): () => void {
  let isWanted = true;
  let stop: (() => void) | undefined;
  loading
    .then((sdk) => {
      if (isWanted) stop = start(sdk);
    })
    .catch((error) => appLogger.warn({ logContext: 'Configuration', message: failure, contents: error }));
  return () => {
    isWanted = false;
    stop?.();
  };
}

/** Telemetry and error reports, as far as the configuration asks for them. They end with the root. */
export function useReporting(): void {
  const isMirrowMode = useAppSelector(selectIsMirrowMode);
  const appInsights = useAppSelector(selectAppInsightsConfig);
  const sentry = useAppSelector((state) => selectAppConfig(state)?.sentry);

  useEffect(() => {
    if (!isMirrowMode || !appInsights?.instrumentationKey) return;
    return startWhenLoaded(
      import('./app-insights'),
      (sdk) => sdk.startTelemetry(appInsights),
      'Telemetry did not start',
    );
  }, [isMirrowMode, appInsights]);

  useEffect(() => {
    if (sentry?.dsn === undefined) return;
    return startWhenLoaded(
      import('./error-reports'),
      (sdk) => sdk.startErrorReports(sentry),
      'Missing Sentry Config ignoring Sentry.Init',
    );
  }, [sentry]);
}
