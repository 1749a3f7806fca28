/*
 * Reads the first call's id and direction together, and throws if either is missing or empty.
 */
import { select } from 'typed-redux-saga';
import { selectFirstCallDirection, selectFirstCallId } from '../../state';

export function* currentCall() {
  const callId = yield* select(selectFirstCallId);
  const direction = yield* select(selectFirstCallDirection);
  if (!callId || !direction) throw new Error('There is no call');
  return { callId, direction };
}
