import type { ComponentType } from 'react';
import { MonitoringDashboard } from '../features/dashboard';
import {
  EmailClassificationRoute,
  EmailForwardRoute,
  EmailNewRoute,
  EmailReplyRoute,
  EmailSendToQueueRoute,
  EmailViewRoute,
} from '../features/email';
import { AgentRoute } from '../model';

/** What stands below the top bar for each route. */
export const views: Partial<Record<AgentRoute, ComponentType>> = {
  [AgentRoute.Statistics]: MonitoringDashboard,
  [AgentRoute.EmailView]: EmailViewRoute,
  [AgentRoute.EmailReply]: EmailReplyRoute,
  [AgentRoute.EmailForward]: EmailForwardRoute,
  [AgentRoute.EmailSend]: EmailNewRoute,
  [AgentRoute.EmailClassification]: EmailClassificationRoute,
  [AgentRoute.EmailSendToQueue]: EmailSendToQueueRoute,
};
