/*
 * Loads the classification settings and saves the dispositions of calls, chats and e-mails. One
 * raw settings answer covers four channels, and readSettings splits it into one set for each.
 * Failures to load settings, and failures around e-mail dispositions, are logged and then thrown
 * again, so the caller still has to handle them.
 */
import { type BackendClassificationSettings, classificationEndpoints } from '#shared/contact-center/classification';
import {
  appLogger,
  type CallDirection,
  type ClassificationChannel,
  type ClassificationSet,
  type ClassificationSettings,
  type DispositionData,
} from '../model';
import { callBackend } from './call-backend';
import { AppManager } from './gateway';

const logContext = 'Classification';

export function getClassificationSet(
  raw: BackendClassificationSettings | undefined,
  category: ClassificationChannel,
): ClassificationSet {
  // Without settings the channel is disabled, and the set has no lists at all; code that reads
  // them must allow for that.
  if (!raw) return { mode: 'DISABLED', notesRequired: false };
  appLogger.debug({
    logContext,
    message: 'Classification Translation getClassificationSet input params',
    contents: { raw, category },
  });
  const account = raw.accountSettings?.[category];
  // A list is required only if the backend sent it and the account marks it mandatory. If it was
  // sent without an entry for this channel, it stays required with empty data. Lists called
  // without a flag, such as subSubjects, come out as neither required nor shown, but still carry
  // their data.
  const list = (items: BackendClassificationSettings['callerTypes'], isMandatory = false) => {
    const isRequired = !!items && isMandatory;
    return { isRequired, show: isRequired, data: items?.[category] ?? [] };
  };
  const set = {
    mode: account?.mode,
    callerTypes: list(raw.callerTypes, account?.callerTypeMandatory),
    mainSubjects: list(raw.mainSubjects, account?.mainSubjectMandatory),
    resolutions: list(raw.resolutions, account?.resolutionMandatory),
    subSubjects: list(raw.subSubjects),
    subSubjectDetails: list(raw.subSubjectDetails),
    flagReasonsForSupervisor: list(raw.flagReasonsForSupervisors),
    flagReasonsForSysAdmins: list(raw.flagReasonsForSysAdmins),
    notesRequired: false,
  };
  appLogger.debug({
    logContext,
    message: 'Classification Translation getClassificationSet transformations',
    contents: set,
  });
  return set;
}

/**
 * Takes a request that has already been started, so both the queue and the account readers share
 * the same logging and mapping.
 */
async function readSettings(
  operation: string,
  request: Promise<BackendClassificationSettings | undefined>,
): Promise<ClassificationSettings> {
  try {
    // Awaited inside the try, so a failed request and an error during the mapping end in the same
    // log entry.
    const raw = await request;
    appLogger.debug({ logContext, message: `Classification API: ${operation} Success Response`, contents: raw });
    // An empty answer passes through here four times and gives four disabled channels.
    const setOf = (channel: ClassificationChannel) => getClassificationSet(raw, channel);
    return { inbound: setOf('inbound'), outbound: setOf('outbound'), email: setOf('email'), chat: setOf('chat') };
  } catch (error) {
    appLogger.error({ logContext, message: `Classification API: ${operation} Failed Response`, contents: error });
    throw error;
  }
}

export const DispositionSettingsApi = {
  getMergedSettingsForQueue({
    sessionId,
    queueId,
    queueName,
  }: {
    sessionId: string;
    queueId?: string | number | null;
    queueName?: string | null;
  }) {
    // Either the id or the name is enough, so the two are checked as a single value.
    AppManager.validateParams(
      'Provide a sessionId and queueId or queueName to getMergedSettingsForQueue',
      sessionId,
      queueId || queueName,
    );
    // The id wins when both are given. Null, undefined and 0 count as no id and lead to the route
    // by name.
    const request = queueId
      ? callBackend(classificationEndpoints.queueSettings, { sessionId, queueId })
      : callBackend(classificationEndpoints.queueSettingsByName, { sessionId, queueName: queueName ?? '' });
    return readSettings('getMergedSettingsForQueue', request);
  },

  getMergedSettingsForAccountAndTeam(sessionId: string) {
    AppManager.validateParams('Provide a sessionId to getMergedSettingsForAccountAndTeam', sessionId);
    return readSettings(
      'getMergedSettingsForAccountAndTeam',
      callBackend(classificationEndpoints.initialSettings, { sessionId }),
    );
  },
};

/**
 * Adds the session and the data to the names that identify one contact, so the save methods differ
 * only in those names.
 */
type Saving<Names> = Names & { sessionId: string; dispositionData: DispositionData };

export const DispositionApi = {
  // Taking dispositionData out leaves exactly the path values in call: direction, callId and
  // sessionId. The chat and e-mail methods split their argument the same way.
  saveCallDispositionData: (
    { dispositionData: body, ...call }: Saving<{ direction: CallDirection; callId: string }>,
    keepalive?: boolean,
  ) => callBackend(classificationEndpoints.saveCall, call, { body, keepalive }),

  saveChatDispositionData: ({ dispositionData: body, ...chat }: Saving<{ chatId: string }>, keepalive?: boolean) =>
    callBackend(classificationEndpoints.saveChat, chat, { body, keepalive }),

  // The error is thrown again after logging; without that the promise would resolve and a failed
  // save would look like a success.
  saveEmailDispositionData: ({ dispositionData: body, ...email }: Saving<{ mailId: string }>, keepalive?: boolean) =>
    callBackend(classificationEndpoints.saveEmail, email, { body, keepalive }).catch((error) => {
      appLogger.error({
        logContext: 'Email',
        message: `Failed sending email(${email.mailId}) disposition`,
        contents: error,
      });
      throw error;
    }),

  getEmailDispositionData: (sessionId: string, mailId: string) =>
    callBackend(classificationEndpoints.savedEmail, { sessionId, mailId }).catch((error) => {
      appLogger.error({ logContext: 'Email', message: `Failed loading email(${mailId}) disposition`, contents: error });
      throw error;
    }),
};
