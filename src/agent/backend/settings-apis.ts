/*
 * Fetches personal settings, the backend's version and the app's configuration. Missing settings
 * or configuration are filled from defaults, while the version answer is handed on as it comes.
 */
import { sessionEndpoints, signInEndpoints } from '#shared/contact-center/session';
import { type AppConfig, defaultAppConfig, TransferStatusMode } from '../model';
import { defaultPersonalSettings, type PersonalSettings } from '../state';
import { callBackend } from './call-backend';

export const PersonalSettingsApi = {
  async get(sessionId: string): Promise<PersonalSettings> {
    const settings = await callBackend(sessionEndpoints.personalSettings, { sessionId });
    if (!settings) return defaultPersonalSettings;
    // This flag overrules the fields beside it: call recording and the visitor's address are then
    // off, whatever the answer says of them.
    const noneProvided = !!settings.noneProvided;
    // A missing mode counts as Legacy, but a mode that the enum does not know ends up undefined
    // below.
    const mode = settings.xferStatMode || TransferStatusMode.Legacy;
    return {
      noneProvided,
      isCallRecordingEnabled: !noneProvided && !!settings.btnRecCallVisible,
      showChatVisitorIpAddress: !noneProvided && (settings.showChatVisitorIpAddress || undefined),
      transferStatusMode: mode in TransferStatusMode ? mode : undefined,
      clidName: settings.clidName,
      clidNumber: settings.clidNumber,
      supervisedCallTransferTimeout: settings.supervisedCallTransferTimeout,
      unsupervisedCallTransferTimeout: settings.unsupervisedCallTransferTimeout,
      dialoutMsTimeout: settings.dialoutMsTimeout,
      summarizationEnabled: settings.summarizationEnabled,
      statusReturnEnabled: settings.statusReturnEnabled,
    };
  },
};

export const BackendVersionApi = {
  get: () => callBackend(sessionEndpoints.version, {}),
};

export const AppConfigApi = {
  async get(): Promise<AppConfig> {
    const config = await callBackend(signInEndpoints.applicationConfig, {}, { headers: undefined });
    // A null would overwrite its default in the spread. With { a: null, b: 0 }, a keeps the
    // default and b becomes 0.
    const given = Object.entries(config ?? {}).filter(([, value]) => value !== null);
    return { ...defaultAppConfig, ...Object.fromEntries(given) };
  },
};
