import type { UnknownAction } from '@reduxjs/toolkit';
import { appLogger } from '../../model';
import {
  callConferenceActions,
  callForwardActions,
  callStateActions,
  outboundActions,
  selectFirstCallId,
  selectIsHandingOver,
  useAppDispatch,
  useAppSelector,
} from '../../state';
import { SmallButton, useLocalizedStrings } from '../../ui';
import type { Situation } from './situation';
import { navigationStrings } from './top-bar.strings';

function cancellationOf(now: Situation, callId: string | undefined): [log: string, UnknownAction] | undefined {
  if (now.isMakingCall && callId) return ['End dialling outbound call', callStateActions.endCallRequested(callId)];
  if (now.isDiallingOut) return ['Cancel outbound call', outboundActions.cancelDiallingOutRequested()];
  if (now.isTransferring) return ['Cancel transfer', callForwardActions.setCancelTransferRequested()];
  if (now.canViewAddToCall) return ['Cancel conference', callConferenceActions.setCancelConferenceRequested()];
}

/** Shown while a dial-out, a transfer or an addition to the call can be called off. */
export function CancelStepButton({ situation }: { situation: Situation }) {
  const { strings } = useLocalizedStrings(navigationStrings);
  const cancellation = cancellationOf(situation, useAppSelector(selectFirstCallId));
  const isHandingOver = useAppSelector(selectIsHandingOver);
  const dispatch = useAppDispatch();
  if (!cancellation || isHandingOver) return null;

  const [message, action] = cancellation;
  function cancel() {
    appLogger.info({ logContext: 'Call Management', message });
    dispatch(action);
  }
  return (
    <SmallButton id="cancel-step" secondary onClick={cancel}>
      {strings.cancel}
    </SmallButton>
  );
}
