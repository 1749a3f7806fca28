import type { Observable } from 'rxjs';
import type { DiagnosticHandler } from '#shared/channels/types';

export type CheckStatus = 'Waiting' | 'Success' | 'Error';

export interface CheckResult {
  status: CheckStatus;
  responseMessage?: string;
  /** Line by line, and never markup: a server may have written part of it. */
  errorMessage?: string[];
}

export interface ResponseHandler {
  /** Checks the endpoint once. A later result replaces an earlier one. */
  check(endpoint: DiagnosticHandler): Observable<CheckResult>;
}
