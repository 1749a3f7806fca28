import { answering, endpoint } from './endpoint';
import type { BackendErrorCode } from './result-codes';

export interface RecentCall {
  transcriptionId: string;
  callId: string;
  callDateUtc: string;
  callSecsDuration: number;
  lastQueueName?: string;
  lastAgentName?: string;
  isSummaryAvailable: boolean;
}

export interface TranscriptSummary {
  plainTextSummary?: string;
  errorCode?: BackendErrorCode;
}

const recentCalls = { answer: answering<{ callsWithSummary?: RecentCall[] }>() };

export const transcriptEndpoints = {
  recentInbound: endpoint('GET', '/api/call/transcripts/inbound/:sessionId/:callId', recentCalls),
  recentOutbound: endpoint('GET', '/api/call/transcripts/outbound/:sessionId/:callId', recentCalls),
  summary: endpoint('GET', '/api/call/transcripts/summary/:sessionId/:transcriptionId', {
    answer: answering<TranscriptSummary>(),
  }),
};
