/*
 * Shows the transfer panel, or a failure card in its place. The card has two causes: the flag in
 * the store that the transfer workers set, and an error while rendering, which goes to the
 * boundary and its log. Clearing the flag brings the panel back.
 */
import type { PropsWithChildren } from 'react';
import { appLogger } from '../../model';
import { useAppSelector } from '../../state';
import { ErrorBoundary, FailureCard, useLocalizedStrings } from '../../ui';
import { transferErrorStrings } from './transfer-route.strings';
import { TransferTabPanel } from './transfer-tab-panel';

const logFailure = (error: unknown) => appLogger.error({ logContext: 'Error Handling', message: String(error) });

function TransferErrorBoundary({ inError, children }: PropsWithChildren<{ inError: boolean }>) {
  const { strings } = useLocalizedStrings(transferErrorStrings);
  // One element serves both causes, so they look the same.
  const failure = <FailureCard id="transfer-boundary" text={strings.transferFailed} />;
  return (
    <ErrorBoundary errorTemplate={failure} onError={logFailure}>
      {inError ? failure : children}
    </ErrorBoundary>
  );
}

export function TransferRoute() {
  const inError = useAppSelector(({ callTransfer }) => callTransfer.isCallTransferInError);
  return (
    <TransferErrorBoundary inError={inError}>
      <TransferTabPanel />
    </TransferErrorBoundary>
  );
}
