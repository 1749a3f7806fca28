/*
 * Lets a signed-in agent keep, change and end their own session, and read the settings that go
 * with it. `sessionRoutes` has found the session before any of these answers runs. A change of
 * state reaches the center only if the client's status, availability and activity fit together, as
 * `availabilityOf` works out.
 */
import { AgentAvailability, AgentStatus, heartbeatActivity } from '#shared/contact-center/agent-state';
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import { sessionEndpoints } from '#shared/contact-center/session';
import { activities } from '../center/settings';
import { BackendRefusal, sessionRoutes } from './route';

/**
 * The list of activities sends these numbers, while `setState` takes the `AgentAvailability`
 * values themselves.
 */
const availabilityNumbers = {
  [AgentAvailability.NotAvailable]: 0,
  [AgentAvailability.Available]: 1,
  [AgentAvailability.AnsweringCalls]: 2,
};

/** None for an unknown activity, and for an activity with a built-in status. */
function availabilityOf(status: AgentStatus, activity: string | undefined): AgentAvailability | undefined {
  // Only here does the activity decide, through its entry in `activities`. With the other statuses
  // the status alone does, and an activity beside them is an error.
  if (status === AgentStatus.BusyOther) return activities[activity ?? ''];
  if (activity) return undefined;
  if (status === AgentStatus.Available) return AgentAvailability.Available;
  return status === AgentStatus.AcceptInternalCalls ? AgentAvailability.AnsweringCalls : AgentAvailability.NotAvailable;
}

export const ownSessionRoutes = sessionRoutes(sessionEndpoints, {
  version: ({ center }) => center.settings.version,
  deleteSession: ({ center, session }) => center.endSession(session),

  keepAlive({ session, body }) {
    // Admission has already set `lastHeardAt`, so all that is left is to compare the id in the
    // body.
    if (body.args.sessionId === session.id) return;
    throw new BackendRefusal(403, BackendErrorCode.SESSION_IS_INVALID, 'The body names another session.');
  },

  setState({ center, session, body: { agentStatus: status, agentAvailability: availability, activity } }) {
    // A heartbeat comes as a change of state but must not alter it. Its effect, a fresh
    // `lastHeardAt`, came with admission.
    if (activity === heartbeatActivity) return;
    // `Available` sent with `NotAvailable` is refused because the status yields `Available`.
    // `BusyOnCall` fits only `NotAvailable` without an activity.
    if (availability !== availabilityOf(status, activity)) {
      throw new BackendRefusal(400, BackendErrorCode.FORMAT_ERROR, 'Status, availability and activity do not agree.');
    }
    center.setState(session.agent, { status, availability, activity });
  },

  activities: () =>
    Object.entries(activities).map(([activityName, availability]) => ({
      activityName,
      availability: availabilityNumbers[availability],
    })),

  personalSettings: () => ({
    btnRecCallVisible: true,
    showChatVisitorIpAddress: true,
    clidName: 'Halden Support',
    clidNumber: '+12025550150',
    xferStatMode: 3,
    supervisedCallTransferTimeout: 45_000,
    unsupervisedCallTransferTimeout: 45_000,
    dialoutMsTimeout: 45_000,
    summarizationEnabled: true,
    statusReturnEnabled: true,
  }),
});
