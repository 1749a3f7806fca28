import type { BackendErrorCode } from './result-codes';

/** Stands between the proxy's base address and a backend path. */
export const proxyPrefix = '/proxy';
export const proxyFilePrefix = '/proxy/file';

/** Every answer of the client proxy: the backend's body and its response headers. */
export interface ProxyEnvelope<Data = unknown> {
  data?: Data;
  headers?: { 'set-cookie'?: string[]; 'X-Request-ID'?: string; authorization?: string };
}

/** The envelope's `data` with a status of 400 or more. */
export interface BackendFailure {
  id?: string;
  code?: BackendErrorCode;
  message?: string;
  errorDetails?: unknown;
}
