/*
 * Shows the destination picker for an outbound call. A failure card with a button takes its place
 * when the store reports a dial-out error or when something inside throws while rendering.
 * Dialling and trying again both go out as actions, and their results come back through the
 * selectors.
 */
import { type PropsWithChildren, useState } from 'react';
import { StrellButton } from '#kit/react/button';
import { newGuid } from '#shared/values/new-guid';
import { AgentRoute, type Destination } from '../../model';
import {
  outboundActions,
  selectDefaultCallerId,
  selectIsDialoutInError,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { ErrorBoundary, FailureCard, InteractionTabPanel, offerFocus, tabPanelOf, useLocalizedStrings } from '../../ui';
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
    // The counter is the boundary's `key`. A change from 0 to 1 makes React mount a new boundary,
    // which forgets the error it caught; `reload` alone would leave that error on the screen.
    setAttempt(attempt + 1);
  }

  const failure = (
    <FailureCard id="outbound-call-error-boundary" text={strings.somethingWentWrong}>
      <StrellButton ref={offerFocus} size="narrow" text={strings.tryAgain} onClick={tryAgain} />
    </FailureCard>
  );
  return (
    <ErrorBoundary key={attempt} errorTemplate={failure}>
      {inError ? failure : children}
    </ErrorBoundary>
  );
}

export function OutboundCallTabPanel() {
  // Without a default caller ID, both values are undefined and go into the request as such.
  const { callingName, callingNumber } = useAppSelector(selectDefaultCallerId) ?? {};
  const inError = useAppSelector(selectIsDialoutInError);
  const lastNumber = useAppSelector(({ outbound }) => outbound.callOutbound.phoneNumber);
  const dispatch = useAppDispatch();

  function dial(_destination: Destination, phoneNumber?: string) {
    // The picker may report a destination without a number, and then nothing is dialled.
    if (!phoneNumber) return;
    dispatch(outboundActions.outboundCallRequested({ requestId: newGuid(), phoneNumber, callingName, callingNumber }));
  }

  // The failure has emptied the list. Starting anew loads it, with the number that failed in the search box.
  const retry = () => dispatch(outboundActions.startDiallingOutRequested(lastNumber));

  return (
    <InteractionTabPanel {...tabPanelOf(AgentRoute.OutboundCall)}>
      <OutboundCallErrorBoundary inError={inError} reload={retry}>
        <DestinationPicker context="outbound" type="BLIND" performAction={dial} />
      </OutboundCallErrorBoundary>
    </InteractionTabPanel>
  );
}
