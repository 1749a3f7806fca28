export type ClassificationMode = 'DISABLED' | 'OPTIONAL' | 'OPTIONAL_WITH_WARNINGS' | 'MANDATORY';

export interface ClassificationItem {
  description: string;
  autoFlagToSupervisor?: boolean;
  notesRequired?: boolean;
}

export interface ClassificationList {
  isRequired: boolean;
  show: boolean;
  data: ClassificationItem[];
}

export interface ClassificationSet {
  mode?: ClassificationMode;
  callerTypes?: ClassificationList;
  mainSubjects?: ClassificationList;
  subSubjects?: ClassificationList;
  subSubjectDetails?: ClassificationList;
  flagReasonsForSupervisor?: ClassificationList;
  flagReasonsForSysAdmins?: ClassificationList;
  resolutions?: ClassificationList;
  notesRequired?: boolean;
}

export type ClassificationSettings = Record<'inbound' | 'outbound' | 'email' | 'chat', ClassificationSet>;

/** What the agent chose; an item is named by its description. */
export interface DispositionData {
  callerType?: string;
  claimNumber?: string;
  accountNumber?: string;
  providerNumber?: string;
  mainSubject?: string;
  subSubject?: string;
  subSubjectDetail?: string;
  resolution?: string;
  notes?: string;
  flagToSupervisor?: boolean;
  flagToSupervisorReason?: string;
  flagToSystemAdmin?: boolean;
  flagToSystemAdminReason?: boolean;
}

export const initialDisposition: Readonly<DispositionData> = {
  flagToSupervisor: false,
  flagToSystemAdmin: false,
  flagToSystemAdminReason: false,
};

export function mergeDisposition(current: DispositionData | undefined, changes: DispositionData): DispositionData {
  return { ...current, ...changes };
}

/** The numbers belong to the caller type: without a known one, they are not saved. */
export function prepareDisposition(data: DispositionData, callerTypes?: ClassificationList): DispositionData {
  if (callerTypes?.data.some(({ description }) => description === data.callerType)) return data;
  return { ...data, claimNumber: undefined, accountNumber: undefined, providerNumber: undefined };
}
