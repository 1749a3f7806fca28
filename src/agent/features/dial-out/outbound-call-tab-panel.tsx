import { type PropsWithChildren, useState } from 'react';
import { StrellButton } from '#kit/react/button';
import { newGuid } from '#shared/values/new-guid';
import { AgentRoute, type Destination } from '../../model';
import {
  outboundActions,
  selectDefaultCallerId,
  selectIsDialoutInError,
  selectTelLinkPhoneNumber,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { ErrorBoundary, FailureCard, InteractionTabPanel, tabPanelOf, useLocalizedStrings } from '../../ui';
import { DestinationPicker } from '../destinations';
import { outboundCallErrorStrings } from './outbound-call-tab-panel.strings';

function OutboundCallErrorBoundary({
  inError,
  reload,
  children,
}: PropsWithChildren<{ inError: boolean; reload(): void }>) {
  const { strings } = useLocalizedStrings(outboundCallErrorStrings);
  const [attempt, setAttempt] = useState(0);

  function tryAgain() {
    reload();
    setAttempt(attempt + 1);
  }

  const failure = (
    <FailureCard id="outbound-call-error-boundary" text={strings.somethingWentWrong}>
      <StrellButton size="narrow" text={strings.tryAgain} autoFocus onClick={tryAgain} />
    </FailureCard>
  );
  return (
    <ErrorBoundary key={attempt} errorTemplate={failure}>
      {inError ? failure : children}
    </ErrorBoundary>
  );
}

export function OutboundCallTabPanel() {
  const { callingName, callingNumber } = useAppSelector(selectDefaultCallerId) ?? {};
  const inError = useAppSelector(selectIsDialoutInError);
  const telLinkNumber = useAppSelector(selectTelLinkPhoneNumber);
  const dispatch = useAppDispatch();

  function dial(_destination: Destination, phoneNumber?: string) {
    if (!phoneNumber) return;
    dispatch(outboundActions.outboundCallRequested({ requestId: newGuid(), phoneNumber, callingName, callingNumber }));
  }

  // From the start, since the failure has emptied the destinations.
  const retry = () => dispatch(outboundActions.startDiallingOutRequested(telLinkNumber));

  return (
    <InteractionTabPanel {...tabPanelOf(AgentRoute.OutboundCall)}>
      <OutboundCallErrorBoundary inError={inError} reload={retry}>
        <DestinationPicker context="outbound" type="BLIND" performAction={dial} />
      </OutboundCallErrorBoundary>
    </InteractionTabPanel>
  );
}
