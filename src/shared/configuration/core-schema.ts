import * as v from 'valibot';
import { severityLevelToLoggerMethodMap } from '../logging/log-severity-level';
import { amount, filledText, flag, group, scheme, secureWebAddress, text, texts, webAddress } from './forms';

export const loggerOptionsSchema = group({
  /** Logs from debug up, whatever `level` says. */
  detailed: flag,
  level: v.picklist(severityLevelToLoggerMethodMap, `one of ${severityLevelToLoggerMethodMap.join(', ')}`),
  logKeepingTime: v.pipe(text, v.regex(/^\d{1,5}d$/, 'a number of days, such as "7d"')),
});

const optionalHost = v.optional(secureWebAddress);

const analyticsService = {
  isEnabled: flag,
  /** "{id}" in it stands for the service's id or key. */
  scriptUrl: v.optional(secureWebAddress),
  /** Further origins that the script talks to. */
  cspConnectSrc: v.optional(texts),
};

const analyticsSchema = v.pipe(
  group({
    /** The type of the identity service's claim that names the account. Without it, no account is reported. */
    accountGuidClaim: v.optional(text, ''),
    heap: group({ ...analyticsService, id: v.optional(text) }),
    appcues: group({ ...analyticsService, id: v.optional(text), environment: v.optional(text) }),
    pendo: group({
      ...analyticsService,
      id: text,
      apiKey: text,
      environment: text,
      appType: text,
      fakeBaseUrl: v.union([v.literal(''), webAddress], 'a web address, or empty'),
    }),
  }),
  v.check(
    ({ heap, appcues, pendo }) => [heap, appcues, pendo].every(({ isEnabled, scriptUrl }) => !isEnabled || scriptUrl),
    'given a "scriptUrl" for each service that is enabled',
  ),
);

export const coreSchema = group({
  desktopStateIntervalSeconds: amount,
  idleTimeoutMinutes: amount,
  translationPollingIntervalMinutes: amount,
  loggerOptions: loggerOptionsSchema,
  appInsights: group({
    isEnabled: flag,
    instrumentationKey: text,
    /** By default the vendor's own, which tells its customers apart by their keys. */
    ingestionUrl: v.optional(secureWebAddress, 'https://dc.services.visualstudio.com'),
  }),
  openTelemetry: group({ isEnabled: flag, splunk: group({ url: secureWebAddress, token: text }) }),
  analytics: analyticsSchema,
  searchStringThreshold: amount,
  /** Patterns of the hosts to whose requests the host page adds no headers. */
  corsSensitiveDomains: texts,
  showAdditionalLogos: flag,
  /** Without it the logs can only be saved. */
  exportLogsRemoteUrl: v.optional(secureWebAddress),
  /** The hosts that only the diagnostic tool asks. It leaves out the endpoints of a host that isn't named. */
  diagnosticHosts: v.optional(
    group({
      controlPanel: optionalHost,
      duvMain: optionalHost,
      duvBeta: optionalHost,
      duvCallControl: optionalHost,
      duvEvents: optionalHost,
    }),
  ),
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
