import * as v from 'valibot';
import { answering, endpoint } from './endpoint';

export type ClassificationMode = 'DISABLED' | 'OPTIONAL' | 'OPTIONAL_WITH_WARNINGS' | 'MANDATORY';
export type ClassificationChannel = 'inbound' | 'outbound' | 'email' | 'chat';

export interface ClassificationItem {
  description: string;
  autoFlagToSupervisor?: boolean;
  notesRequired?: boolean;
  /** Of a subject of any level. */
  mainSubjectId?: number;
  subSubjectId?: number;
  subSubjectRequired?: boolean;
  subSubjectDetailRequired?: boolean;
  /** Of a caller type. */
  claimNoEnabled?: boolean;
  claimNoRequired?: boolean;
  accountNoEnabled?: boolean;
  accountNoRequired?: boolean;
  providerNoEnabled?: boolean;
  providerNoRequired?: boolean;
}

type ByChannel<Value> = Partial<Record<ClassificationChannel, Value>>;

export interface BackendClassificationSettings {
  accountSettings?: ByChannel<{
    mode?: ClassificationMode;
    callerTypeMandatory?: boolean;
    mainSubjectMandatory?: boolean;
    resolutionMandatory?: boolean;
  }>;
  callerTypes?: ByChannel<ClassificationItem[]>;
  mainSubjects?: ByChannel<ClassificationItem[]>;
  subSubjects?: ByChannel<ClassificationItem[]>;
  subSubjectDetails?: ByChannel<ClassificationItem[]>;
  resolutions?: ByChannel<ClassificationItem[]>;
  flagReasonsForSupervisors?: ByChannel<ClassificationItem[]>;
  flagReasonsForSysAdmins?: ByChannel<ClassificationItem[]>;
}

const text = v.optional(v.string());
const flag = v.optional(v.boolean());

const disposition = v.object({
  callerType: text,
  claimNumber: text,
  accountNumber: text,
  providerNumber: text,
  mainSubject: text,
  subSubject: text,
  subSubjectDetail: text,
  resolution: text,
  notes: text,
  flagToSupervisor: flag,
  flagToSupervisorReason: text,
  flagToSystemAdmin: flag,
  flagToSystemAdminReason: flag,
});

/** What the agent chose; an item is named by its description. */
export type DispositionData = v.InferOutput<typeof disposition>;

const settings = { answer: answering<BackendClassificationSettings>() };

export const classificationEndpoints = {
  initialSettings: endpoint('GET', '/api/disposition/initial/:sessionId', settings),
  queueSettings: endpoint('GET', '/api/disposition/merged/queue/:sessionId/:queueId', settings),
  queueSettingsByName: endpoint('GET', '/api/disposition/merged/queue/by-name/:sessionId/:queueName', settings),
  saveCall: endpoint('POST', '/api/disposition/call/:direction/:sessionId/:callId', { body: disposition }),
  saveChat: endpoint('POST', '/api/disposition/chat/inbound/:sessionId/:chatId', { body: disposition }),
  saveEmail: endpoint('POST', '/api/disposition/mail/inbound/:sessionId/:mailId', { body: disposition }),
  savedEmail: endpoint('GET', '/api/disposition/mail/inbound/:sessionId/:mailId', {
    answer: answering<DispositionData>(),
  }),
};
