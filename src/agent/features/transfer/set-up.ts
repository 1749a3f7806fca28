import { all, call, put, select } from 'typed-redux-saga';
import { navigateTo } from '../../host';
import { AgentRoute } from '../../model';
import {
  callerIdActions,
  callForwardActions,
  callTransferActions,
  selectFirstCallDirection,
  selectIsTransferSelecting,
} from '../../state';
import { callLog } from '../calls';
import { fetchQueues, loadCallDestinations, setCallerIds } from '../destinations';
import { getTransferTemplate } from './transfer-information';

export function* setUpTransferState() {
  try {
    yield* put(callerIdActions.setIsReady(false));
    yield* put(callForwardActions.clearErrorState());
    // The view can be opened before the form has loaded, and would show what was written about the former customer.
    yield* put(callTransferActions.clearTransferData());
    if ((yield* select(selectFirstCallDirection)) === 'inbound') yield* call(fetchQueues);
    yield* all([call(loadCallDestinations), call(setCallerIds), call(getTransferTemplate)]);
    // Meanwhile the caller may have hung up, or the agent cancelled.
    if (yield* select(selectIsTransferSelecting)) yield* call(navigateTo, AgentRoute.Transfer);
  } catch (error) {
    callLog.error('Error in setUpTransferState', error);
    yield* put(callTransferActions.setIsCallTransferInError(true));
  }
}
