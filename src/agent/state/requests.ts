/** How an operation that takes a while stands. */
export interface RequestStatus {
  isLoading: boolean;
  isInError: boolean;
}

/**
 * The value is present in every phase, so a reader must look at the flags to know whether it is
 * current.
 */
export interface RequestState<Value> extends RequestStatus {
  value: Value;
}

export type FlagState = RequestState<boolean>;

export const settled = <Value>(value: Value): RequestState<Value> => ({ isLoading: false, isInError: false, value });
export const loading = <Value>(value: Value): RequestState<Value> => ({ isLoading: true, isInError: false, value });
export const failed = <Value>(value: Value): RequestState<Value> => ({ isLoading: false, isInError: true, value });

/**
 * One object shared by each state that starts with it, so change it through a reducer's draft
 * alone.
 */
export const flagOff: FlagState = settled(false);

/**
 * Changes the record in place and keeps its value, where loading(value) builds a new record.
 */
export function markLoading(request: RequestStatus): void {
  request.isLoading = true;
  request.isInError = false;
}

export function markSettled(request: RequestStatus): void {
  request.isLoading = false;
  request.isInError = false;
}

export function markFailed(request: RequestStatus): void {
  request.isLoading = false;
  request.isInError = true;
}
