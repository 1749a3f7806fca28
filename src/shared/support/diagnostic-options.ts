import type { DiagnosticHandler } from '../channels/types';

/** What the diagnostic tool's page finds in the fragment of its address. */
export interface DiagnosticStartupOptions {
  registeredHandlers: DiagnosticHandler[];
  /** What the names in braces of the built-in list stand for in this deployment. */
  hosts?: Record<string, string>;
}
