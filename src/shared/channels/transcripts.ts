// Bus types, from the host window
export const TranscriptsNotificationEvents = {
  OpenTranscripts: 'transcripts:open-transcripts',
  CloseTranscripts: 'transcripts:close-transcripts',
  UpdateTranscriptsStatus: 'transcripts:update-transcripts-status',
} as const;

/**
 * The request is declared to answer with a string or undefined, so callers must handle a missing
 * token.
 */
export const TranscriptsAuthQueries = { GetAuthToken: 'transcripts:get-auth-token' } as const;
/**
 * Pushed to the transcripts window with the status as its single string argument.
 */
export const TranscriptsWindowIpcEvents = { CallStatusUpdated: 'transcripts-preload:call-status-updated' } as const;
