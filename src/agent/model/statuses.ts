/*
 * Defines what the agent's statuses mean for availability and which groups of them the application
 * treats alike. `statusOption` joins a status with its availability from the map and a label, and
 * the lists and presets below are built with it. The groups of bare statuses serve as membership
 * tests, some of them in the agent status slice.
 */
import { AgentAvailability, AgentStatus, statusRequestCodes } from '#shared/contact-center/agent-state';

export { AgentAvailability, AgentStatus };

export interface StatusOption {
  availability: AgentAvailability;
  status: AgentStatus;
  label: string;
  isCustom?: boolean;
}

const {
  NotSet,
  NotAvailable,
  Available,
  AcceptInternalCalls,
  BusyChatting,
  BusyOnCall,
  BusyWrappingUp,
  BusyOnBreak,
  BusyDialingOut,
  BusyOther,
  BusyOnEmail,
  BusyAfterCallWork,
} = AgentStatus;

/**
 * The `Record` type demands an entry for each status, so a new one without an availability fails
 * to compile. Only Available and AcceptInternalCalls lead to anything but NotAvailable.
 */
export const statusAvailabilityMap: Readonly<Record<AgentStatus, AgentAvailability>> = {
  Available: AgentAvailability.Available,
  AcceptInternalCalls: AgentAvailability.AnsweringCalls,
  NotSet: AgentAvailability.NotAvailable,
  NotAvailable: AgentAvailability.NotAvailable,
  BusyChatting: AgentAvailability.NotAvailable,
  BusyOnCall: AgentAvailability.NotAvailable,
  BusyWrappingUp: AgentAvailability.NotAvailable,
  BusyOnBreak: AgentAvailability.NotAvailable,
  BusyDialingOut: AgentAvailability.NotAvailable,
  BusyOther: AgentAvailability.NotAvailable,
  BusyOnEmail: AgentAvailability.NotAvailable,
  BusyAfterCallWork: AgentAvailability.NotAvailable,
};

/**
 * Without a label the status value itself is shown. `statusOption(BusyOnCall, 'Busy on call')`
 * gives NotAvailable as its availability, while `statusOption(Available)` gives Available and the
 * status as label.
 */
export function statusOption(status: AgentStatus, label: string = status): StatusOption {
  return { availability: statusAvailabilityMap[status], status, label };
}

export const TIMED_STATUSES: readonly AgentStatus[] = [
  NotSet,
  AcceptInternalCalls,
  BusyOnBreak,
  BusyWrappingUp,
  BusyAfterCallWork,
  BusyOther,
  BusyChatting,
];

/**
 * The statuses that can run over their time. The slice's tick measures BusyWrappingUp against
 * `wrapUpTime` and NotSet against `notSetTime`; a status added here would get the latter.
 */
export const OVERTIME_STATUSES: readonly AgentStatus[] = [NotSet, BusyWrappingUp];

/**
 * On leaving one of these, `setAgentStatus` remembers it as the status to return to. Leaving any
 * other keeps the one remembered before.
 */
export const RETURNABLE_STATUSES: readonly AgentStatus[] = [Available, AcceptInternalCalls, BusyOnBreak, BusyOther];

/**
 * Leaves out BusyOnCall, BusyChatting and BusyDialingOut.
 */
export const MANUAL_SWITCH_STATUSES: readonly AgentStatus[] = [
  Available,
  BusyOnBreak,
  AcceptInternalCalls,
  BusyWrappingUp,
  NotSet,
  NotAvailable,
  BusyOther,
  BusyOnEmail,
  BusyAfterCallWork,
];

/** By the backend's request code: the status asked for, and those that may be left for it. */
export const forcedStatusAllowedFrom: Readonly<Record<number, { target: AgentStatus; from: readonly AgentStatus[] }>> =
  {
    [statusRequestCodes.Available]: {
      target: Available,
      from: [NotSet, NotAvailable, AcceptInternalCalls, BusyWrappingUp, BusyOnBreak, BusyOther],
    },
    [statusRequestCodes.NotAvailable]: {
      target: NotAvailable,
      from: [NotSet, Available, AcceptInternalCalls, BusyWrappingUp, BusyOther],
    },
    [statusRequestCodes.AcceptInternalCalls]: {
      target: AcceptInternalCalls,
      from: [NotSet, NotAvailable, Available, BusyWrappingUp, BusyOnBreak, BusyOther],
    },
    [statusRequestCodes.BusyOnBreak]: {
      target: BusyOnBreak,
      from: [NotSet, NotAvailable, Available, AcceptInternalCalls, BusyWrappingUp, BusyOther],
    },
    [statusRequestCodes.BusyOther]: {
      target: BusyOther,
      from: [NotSet, NotAvailable, Available, AcceptInternalCalls, BusyWrappingUp, BusyOnBreak, BusyOther],
    },
  };

/**
 * These carry no label of their own, so AcceptInternalCalls and BusyOnBreak are labelled
 * differently here than in the presets. Compare options by `status`, not by label or object
 * identity.
 */
export const SELECTABLE_STATUSES: readonly StatusOption[] = [
  statusOption(Available),
  statusOption(AcceptInternalCalls),
  statusOption(BusyOnBreak),
];

/**
 * Shares no status with the selectable ones. BusyOther and BusyAfterCallWork are in neither list.
 */
export const SYSTEM_STATUSES: readonly StatusOption[] = [
  statusOption(NotSet),
  statusOption(BusyOnCall, 'Busy on call'),
  statusOption(BusyWrappingUp, 'Busy wrap up'),
  statusOption(BusyDialingOut, 'Busy dialing out'),
  statusOption(BusyChatting, 'Busy on chat'),
  statusOption(BusyOnEmail, 'Busy on email'),
  statusOption(NotAvailable, 'Not available'),
];

/**
 * One shared object for each preset, so don't change a preset in place. NOT_READY stands for the
 * status NotSet, with which the agent status slice starts.
 */
export const AgentStatusPresets = {
  BUSY_WRAP_UP: statusOption(BusyWrappingUp, 'Busy wrap up'),
  BUSY_ON_CALL: statusOption(BusyOnCall, 'Busy on call'),
  BUSY_CHATTING: statusOption(BusyChatting, 'Busy on chat'),
  BUSY_EMAILING: statusOption(BusyOnEmail, 'Busy on email'),
  BUSY_DIALING_OUT: statusOption(BusyDialingOut, 'Busy dialing out'),
  AVAILABLE: statusOption(Available),
  NOT_READY: statusOption(NotSet),
  NOT_AVAILABLE: statusOption(NotAvailable, 'Not available'),
  ACCEPT_INTERNAL_CALLS: statusOption(AcceptInternalCalls, 'Accept internal calls'),
  BUSY_ON_BREAK: statusOption(BusyOnBreak, 'Busy on break'),
} as const;
