/*
 * Describes how recent calls and their summaries are read. The two lists of recent calls give
 * entries whose `transcriptionId` fills the `summary` route. Notes requested for a call take
 * another way: the request's answer doesn't bring them, and they arrive later as a
 * `TranscriptionSummaryEvent` on the agent hub.
 */
import * as v from 'valibot';
import { answering, endpoint } from './endpoint';
import type { BackendErrorCode } from './result-codes';

/**
 * Carries two ids that are not interchangeable: the `summary` route takes `transcriptionId`, not
 * `callId`.
 */
export interface RecentCall {
  transcriptionId: string;
  callId: string;
  callDateUtc: string;
  callSecsDuration: number;
  lastQueueName?: string;
  lastAgentName?: string;
  isSummaryAvailable: boolean;
}

/**
 * Both fields are optional, so an answer can arrive without a text. Check `plainTextSummary`
 * before showing it.
 */
export interface TranscriptSummary {
  plainTextSummary?: string;
  errorCode?: BackendErrorCode;
}

export interface TranscriptionSummaryEvent {
  workItemId: string;
  workItemTypeId: number;
  success: boolean;
  /**
   * Optional whatever `success` says, and so is each field in it, so even a successful event needs
   * a check before its summary is read.
   */
  data?: { summary?: string; action_items?: string[]; message?: string; error?: string };
}

/**
 * Shared by both directions, which answer in the same form. The list may be missing and needs a
 * fallback before iterating.
 */
const recentCalls = { answer: answering<{ callsWithSummary?: RecentCall[] }>() };

export const transcriptEndpoints = {
  recentInbound: endpoint('GET', '/api/call/transcripts/inbound/:sessionId/:callId', recentCalls),
  recentOutbound: endpoint('GET', '/api/call/transcripts/outbound/:sessionId/:callId', recentCalls),
  /** The notes come as the agent hub's event. */
  requestSummary: endpoint('POST', '/api/call/transcripts/notes/:sessionId/:callId', {
    body: v.object({ typeId: v.number() }),
  }),
  summary: endpoint('GET', '/api/call/transcripts/summary/:sessionId/:transcriptionId', {
    answer: answering<TranscriptSummary>(),
  }),
};
