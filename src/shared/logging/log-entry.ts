export const CoreLoggerLabels = {
  MainProcess: '[Main process]',
  MainWindowProcess: '[MainWindow process]',
  Web: '[Web]',
  NotificationProcess: '[Notification Process]',
  AnnotationProcess: '[Annotation Process]',
  Logger: '[Logger]',
  CCAAgent: '[CCA-Agent]',
  DuzozAderid: '[DuzozAderid]',
} as const;

export interface LogEntry {
  label: string;
  message: string;
  /** The call's further items, as a list. Anything else is neither sanitised nor taken apart. */
  data: unknown;
}

export function isError(value: unknown): value is Error {
  return value instanceof Error;
}

export function extractErrorFromEntry({ label, message, data }: LogEntry): Error {
  return (Array.isArray(data) ? data.find(isError) : undefined) ?? new Error(`${label} ${message}`);
}
