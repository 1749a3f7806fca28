/*
 * Turns a named call failure into a refusal that carries 409, the shared backend code for that
 * name, and the name itself. The names come from the keys of one table, so the compiler rejects a
 * failure that has no code.
 */
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import { BackendRefusal } from '../proxy/route';

const codes = {
  AgentNotReady: BackendErrorCode.AGENT_NOT_READY,
  AgentRingNoAnswer: BackendErrorCode.AGENT_RING_NO_ANSWER,
  CalleeHungUpOrInvalidCallId: BackendErrorCode.CALLEE_HUNG_UP_OR_INVALID_CALL_ID,
  CallerHungUpOrInvalidCallId: BackendErrorCode.CALLER_HUNG_UP_OR_INVALID_CALL_ID,
  LineIsBusy: BackendErrorCode.LINE_IS_BUSY,
  OperationAborted: BackendErrorCode.OPERATION_ABORTED,
  OperationIsDisabled: BackendErrorCode.OPERATION_IS_DISABLED,
  QueueUnattended: BackendErrorCode.QUEUE_UNATTENDED,
  RecordNotFound: BackendErrorCode.RECORD_NOT_FOUND,
  RingNoAnswer: BackendErrorCode.RING_NO_ANSWER,
};

/** As hub events and the messages of refusals spell it. */
export type CallFailure = keyof typeof codes;

/**
 * Builds the refusal without throwing it, so callers write `throw refusal(...)` and the compiler
 * narrows types after their check.
 */
export const refusal = (failure: CallFailure) => new BackendRefusal(409, codes[failure], failure);
