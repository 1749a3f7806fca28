/*
 * Reads transcript summaries and requests new ones. Both reading methods check their ids before
 * calling the backend and return an object even when the answer is missing.
 */
import { type TranscriptSummary, transcriptEndpoints } from '#shared/contact-center/transcripts';
import type { CallDirection } from '../model';
import { callBackend } from './call-backend';
import { AppManager } from './gateway';

export const TranscriptsApi = {
  async getRecentCallsWithTranscriptSummaries(sessionId: string, callId: string, direction?: CallDirection) {
    // Inside an async method this throw reaches the caller as a rejected promise, and no request
    // is sent.
    AppManager.validateParams(
      'Provide a sessionId and callId to getRecentCallsWithTranscriptSummaries',
      sessionId,
      callId,
    );
    // Any direction other than 'inbound', a missing one included, uses the outbound endpoint.
    const endpoint = direction === 'inbound' ? transcriptEndpoints.recentInbound : transcriptEndpoints.recentOutbound;
    const answer = await callBackend(endpoint, { sessionId, callId });
    return { callsWithSummary: answer?.callsWithSummary ?? [] };
  },

  requestSummary: (sessionId: string, callId: string, typeId: number) =>
    callBackend(transcriptEndpoints.requestSummary, { sessionId, callId }, { body: { typeId } }),

  async getTranscriptSummary(sessionId: string, transcriptionId: string): Promise<TranscriptSummary> {
    AppManager.validateParams(
      'Provide a sessionId and transcriptionId to getCallsTranscriptSummary',
      sessionId,
      transcriptionId,
    );
    const answer = await callBackend(transcriptEndpoints.summary, { sessionId, transcriptionId });
    // Both fields are undefined when no answer came, so callers can't count on either being set.
    return { plainTextSummary: answer?.plainTextSummary, errorCode: answer?.errorCode };
  },
};
