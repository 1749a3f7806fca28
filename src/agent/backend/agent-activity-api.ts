/*
 * Loads the agent's custom activities as status options for the menu, and sends a chosen state to
 * the backend.
 */
import type { BodyOf } from '#shared/contact-center/endpoint';
import { sessionEndpoints } from '#shared/contact-center/session';
import { AgentAvailability, AgentStatus, type StatusOption } from '../model';
import { agentStatusActions, getStore } from '../state';
import { callBackend } from './call-backend';

/**
 * A number that is not listed here gives undefined and ends as NotAvailable.
 */
const availabilities: Record<number, AgentAvailability> = {
  1: AgentAvailability.Available,
  2: AgentAvailability.AnsweringCalls,
};

export const AgentActivityApi = {
  async getActivities(sessionId: string): Promise<StatusOption[]> {
    const activities = (await callBackend(sessionEndpoints.activities, { sessionId })) ?? [];
    return activities.map(({ activityName, availability }) => ({
      status: AgentStatus.BusyOther,
      label: activityName,
      isCustom: true,
      availability: availabilities[availability] ?? AgentAvailability.NotAvailable,
    }));
  },

  // The session identifies the call and is kept out of the body.
  async set({ sessionId, ...body }: { sessionId: string } & BodyOf<typeof sessionEndpoints.setState>): Promise<void> {
    const store = getStore();
    await callBackend(sessionEndpoints.setState, { sessionId }, { body });
    // Runs after the backend has answered, so a rejected call leaves the previous time in place.
    store?.dispatch(agentStatusActions.setPreviousStatusChange(Date.now()));
  },
};
