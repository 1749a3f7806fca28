import type {
  BackendClassificationSettings,
  ClassificationItem,
  ClassificationMode,
} from '#shared/contact-center/classification';

const inEveryChannel = <Value>(value: Value) => ({ inbound: value, outbound: value, chat: value, email: value });

const list = (...items: (string | ClassificationItem)[]) =>
  inEveryChannel(items.map((item) => (typeof item === 'string' ? { description: item } : item)));

export function classificationSettings(mode: ClassificationMode): BackendClassificationSettings {
  return {
    accountSettings: inEveryChannel({
      mode,
      callerTypeMandatory: true,
      mainSubjectMandatory: true,
      resolutionMandatory: true,
    }),
    callerTypes: list('Customer', 'Prospect', 'Partner'),
    mainSubjects: list('Invoice', 'Fault', 'Order', { description: 'Complaint', autoFlagToSupervisor: true }),
    resolutions: list('Solved', 'Follow-up needed', { description: 'Not solved', notesRequired: true }),
    flagReasonsForSupervisors: list('Unhappy customer', 'Refund above my limit'),
  };
}
