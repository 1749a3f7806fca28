import type { ComponentType } from 'react';
import { ChatViewTabPanel } from '../features/chat';
import { CallClassificationRoute, CallDetailsRoute } from '../features/classification';
import { ConferenceAttendeesRoute, ConferenceTabPanel } from '../features/conference';
import { MonitoringDashboard } from '../features/dashboard';
import { OutboundCallTabPanel } from '../features/dial-out';
import {
  EmailClassificationRoute,
  EmailForwardRoute,
  EmailNewRoute,
  EmailReplyRoute,
  EmailSendToQueueRoute,
  EmailViewRoute,
} from '../features/email';
import { TransferRoute } from '../features/transfer';
import { AgentRoute } from '../model';

/** What stands below the top bar for each route. */
export const views: Partial<Record<AgentRoute, ComponentType>> = {
  [AgentRoute.Statistics]: MonitoringDashboard,
  [AgentRoute.OutboundCall]: OutboundCallTabPanel,
  [AgentRoute.Transfer]: TransferRoute,
  [AgentRoute.Conference]: ConferenceTabPanel,
  [AgentRoute.ConferenceAttendees]: ConferenceAttendeesRoute,
  [AgentRoute.CallDetails]: CallDetailsRoute,
  [AgentRoute.Classification]: CallClassificationRoute,
  [AgentRoute.ChatView]: ChatViewTabPanel,
  [AgentRoute.EmailView]: EmailViewRoute,
  [AgentRoute.EmailReply]: EmailReplyRoute,
  [AgentRoute.EmailForward]: EmailForwardRoute,
  [AgentRoute.EmailSend]: EmailNewRoute,
  [AgentRoute.EmailClassification]: EmailClassificationRoute,
  [AgentRoute.EmailSendToQueue]: EmailSendToQueueRoute,
};
