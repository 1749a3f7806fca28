import { close, dedupeIntegration, init, linkedErrorsIntegration } from '@sentry/react';
import { type AppConfig, withoutSecrets } from '../../model';

/** Returns what stops it again. */
export function startErrorReports(options: NonNullable<AppConfig['sentry']>): () => void {
  init({
    ...options,
    integrations: [dedupeIntegration(), linkedErrorsIntegration()],
    // Breadcrumbs hold the addresses of requests, and those hold the session id. The SDK's own notes are never sent.
    beforeSend: ({ sdkProcessingMetadata, ...event }) => ({ ...withoutSecrets(event), sdkProcessingMetadata }),
  });
  return () => void close();
}
