/** The numbers travel on the log channels; the names are the logger's methods. `system` passes every level. */
export enum LogSeverityLevel {
  debug = 0,
  info = 1,
  warn = 2,
  error = 3,
  system = 4,
}

export type LogLevelName = keyof typeof LogSeverityLevel;

export const severityLevelToLoggerMethodMap = ['debug', 'info', 'warn', 'error', 'system'] as const;
