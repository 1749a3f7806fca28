/*
 * Builds the classification settings for a given mode: the choices for callers, subjects and
 * results, and whether choosing is compulsory. Each list is written once and handed to all four
 * channels. The mode changes only the account settings, while the lists stay the same. Subjects,
 * sub-subjects and details are flat lists, tied together by mainSubjectId and subSubjectId, so an
 * id changed in one list must change in the others.
 */
import type {
  BackendClassificationSettings,
  ClassificationItem,
  ClassificationMode,
} from '#shared/contact-center/classification';

/**
 * The channels share one value by reference, so a change made through one of them shows in the
 * other three.
 */
const inEveryChannel = <Value>(value: Value) => ({ inbound: value, outbound: value, chat: value, email: value });

/**
 * A bare string is short for an item with nothing but a description.
 */
const list = (...items: (string | ClassificationItem)[]) =>
  inEveryChannel(items.map((item) => (typeof item === 'string' ? { description: item } : item)));

/** Only the mandatory mode requires its lists. */
export function classificationSettings(mode: ClassificationMode): BackendClassificationSettings {
  const isAsked = mode === 'MANDATORY';
  return {
    accountSettings: inEveryChannel({
      mode,
      callerTypeMandatory: isAsked,
      mainSubjectMandatory: isAsked,
      resolutionMandatory: isAsked,
    }),
    callerTypes: list(
      { description: 'Customer', accountNoEnabled: true, claimNoEnabled: true },
      { description: 'Partner', providerNoEnabled: true, providerNoRequired: true },
      'Prospect',
    ),
    mainSubjects: list(
      { description: 'Invoice', mainSubjectId: 1, subSubjectRequired: false },
      { description: 'Fault', mainSubjectId: 2, subSubjectRequired: true },
      { description: 'Order', mainSubjectId: 3 },
      { description: 'Complaint', mainSubjectId: 4, autoFlagToSupervisor: true },
    ),
    subSubjects: list(
      { description: 'Wrong amount', mainSubjectId: 1, subSubjectId: 1 },
      { description: 'Copy needed', mainSubjectId: 1, subSubjectId: 2 },
      { description: 'Desk phone', mainSubjectId: 2, subSubjectId: 3, subSubjectDetailRequired: true },
      { description: 'Call quality', mainSubjectId: 2, subSubjectId: 4 },
    ),
    subSubjectDetails: list(
      { description: 'No power', mainSubjectId: 2, subSubjectId: 3 },
      { description: 'No dial tone', mainSubjectId: 2, subSubjectId: 3 },
    ),
    resolutions: list('Solved', 'Follow-up needed', { description: 'Not solved', notesRequired: true }),
    flagReasonsForSupervisors: list('Unhappy customer', 'Refund above my limit'),
  };
}
