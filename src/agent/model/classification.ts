/*
 * Describes the choices for classifying a contact, per channel, and prepares what was filled in.
 * mergeDisposition() lays changes over the current data, and prepareDisposition() clears the
 * numbers when the caller type is not in the list.
 */
import type {
  ClassificationChannel,
  ClassificationItem,
  ClassificationMode,
  DispositionData,
} from '#shared/contact-center/classification';

export type { ClassificationChannel, ClassificationItem, ClassificationMode, DispositionData };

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

export type ClassificationSettings = Record<ClassificationChannel, ClassificationSet>;

export const initialDisposition: Readonly<DispositionData> = {
  flagToSupervisor: false,
  flagToSystemAdmin: false,
  flagToSystemAdminReason: false,
};

/**
 * Returns a new object. A key in `changes` wins even when its value is undefined, which clears the
 * field; a key left out keeps its current value.
 */
export function mergeDisposition(current: DispositionData | undefined, changes: DispositionData): DispositionData {
  return { ...current, ...changes };
}

/** The numbers belong to the caller type: without a known one, they are not saved. */
export function prepareDisposition(data: DispositionData, callerTypes?: ClassificationList): DispositionData {
  // Compares the exact description text. A missing list counts as no match, so the numbers are
  // cleared then too.
  if (callerTypes?.data.some(({ description }) => description === data.callerType)) return data;
  return { ...data, claimNumber: undefined, accountNumber: undefined, providerNumber: undefined };
}
