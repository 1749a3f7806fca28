/*
 * Offers the button with which an agent starts an outgoing call, and decides when it may be shown
 * and used. The two are separate: the exported selector tells the dashboard whether to show it at
 * all, while the button disables itself without a working connection.
 */
import { StrellButton } from '#kit/react/button';
import { AgentStatus, appLogger, SignalRConnectionStatus } from '../../model';
import {
  outboundActions,
  type RootState,
  selectCurrentStatusName,
  selectIsConnectionError,
  selectIsIncomingCall,
  selectSignalRStatus,
  useAppDispatch,
  useAppSelector,
} from '../../state';

/**
 * The undefined entry keeps the button away while no status name is known.
 */
const DIAL_OUT_HIDDEN_STATUSES = [
  undefined,
  AgentStatus.BusyDialingOut,
  AgentStatus.BusyOnCall,
  AgentStatus.BusyChatting,
  AgentStatus.BusyOnEmail,
  AgentStatus.BusyWrappingUp,
];

export const selectIsDialOutOffered = (state: RootState) =>
  !selectIsIncomingCall(state) && !DIAL_OUT_HIDDEN_STATUSES.includes(selectCurrentStatusName(state));

/**
 * Both conditions must hold: no connection error in the store, and a SignalR status of exactly
 * connected. Reconnecting therefore disables the button too.
 */
const selectIsConnected = (state: RootState) =>
  !selectIsConnectionError(state) && selectSignalRStatus(state).status === SignalRConnectionStatus.connected;

export function DialOutButton({ text }: { text: string }) {
  const isConnected = useAppSelector(selectIsConnected);
  const dispatch = useAppDispatch();

  function dialOut() {
    dispatch(outboundActions.startDiallingOutRequested());
    appLogger.info({ logContext: 'Call Management', message: 'Start dial out' });
  }

  return (
    <StrellButton
      qaIdentifier="dial-out-button"
      type="secondary"
      size="narrow"
      icon="ic-call-16"
      text={text}
      disabled={!isConnected}
      onClick={dialOut}
    />
  );
}
