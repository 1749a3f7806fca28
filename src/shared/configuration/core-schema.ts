import * as v from 'valibot';
import { severityLevelToLoggerMethodMap } from '../logging/log-severity-level';
import { amount, filledText, flag, group, scheme, secureWebAddress, text, texts, webAddress } from './forms';

export const loggerOptionsSchema = group({
  /** Logs from debug up, whatever `level` says. */
  detailed: flag,
  level: v.picklist(severityLevelToLoggerMethodMap, `one of ${severityLevelToLoggerMethodMap.join(', ')}`),
  logKeepingTime: v.pipe(text, v.regex(/^\d{1,5}d$/, 'a number of days, such as "7d"')),
});

export const coreSchema = group({
  desktopStateIntervalSeconds: amount,
  idleTimeoutMinutes: amount,
  translationPollingIntervalMinutes: amount,
  loggerOptions: loggerOptionsSchema,
  appInsights: group({ isEnabled: flag, instrumentationKey: text }),
  openTelemetry: group({ isEnabled: flag, splunk: group({ url: secureWebAddress, token: text }) }),
  analytics: group({
    heap: group({ isEnabled: flag }),
    appcues: group({ isEnabled: flag }),
    pendo: group({
      isEnabled: flag,
      id: text,
      apiKey: text,
      environment: text,
      appType: text,
      fakeBaseUrl: webAddress,
    }),
  }),
  searchStringThreshold: amount,
  /** Patterns of the hosts to whose requests the host page adds no headers. */
  corsSensitiveDomains: texts,
  showAdditionalLogos: flag,
  exportLogsRemoteUrl: secureWebAddress,
  productInformation: group({
    productName: filledText,
    shortName: filledText,
    brandedName: text,
    author: group({ name: text }),
    description: text,
    feedbackEmail: text,
    site: secureWebAddress,
    siteTitle: text,
    mobileAppUrls: group({ android: webAddress, ios: webAddress }),
    showCopyright: flag,
    welcomeTourName: v.optional(text),
  }),
  protocol: scheme,
  persistentStatusInformationUrl: secureWebAddress,
  apiUrl: secureWebAddress,
  /** Without it there is no "Portal" tab. */
  portalUrl: v.optional(secureWebAddress),
  localizationUrl: secureWebAddress,
  strellLocalizationUrl: secureWebAddress,
  varnPbxClustersCspConnectSrc: texts,
  feedbackSourceType: text,
  headerLabel: v.optional(text),
});
