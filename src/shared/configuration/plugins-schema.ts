import * as v from 'valibot';
import {
  amount,
  anyAddress,
  filledText,
  flag,
  group,
  integer,
  listOf,
  scheme,
  secureSocketAddress,
  secureWebAddress,
  text,
  texts,
  webAddress,
} from './forms';

const secureWebAddresses = listOf(secureWebAddress);
const statusCodes = listOf(amount);
/** The item without `attemptNumber` holds for all later attempts. */
const reconnectDelays = listOf(group({ attemptNumber: v.optional(amount), delay: amount }));
const contactsApi = group({ apiVersion: text, apiUrl: text });
const portalAuthConfig = group({ clientId: text, clientSecret: text, scopes: texts });

const registryHive = v.picklist(['HKCU', 'HKLM'], 'HKCU or HKLM');

/** The plugin blocks that have content, by the name of their entry. */
export const pluginsSchema = group({
  plenova: group({
    authorityType: text,
    calendar: group({
      calendarSyncThrottleTimeMin: amount,
      meetingAvailableBeforeMin: amount,
      meetingAvailableAfterMin: amount,
    }),
    webinarDashboardEnabled: flag,
    overrideFeatures: group({
      scheduleMeetings: flag,
      calendarTimeline: group({ pastMeetings: flag, futureMeetings: flag }),
    }),
    meetingModuleName: text,
    helpLink: secureWebAddress,
    bridgeName: text,
    meetingProtocol: scheme,
    conferenceProvider: text,
    logoIconType: text,
    meetingExtendApiUrl: secureWebAddress,
    meetingApiUrl: secureWebAddress,
    meetingHost: text,
    calendarApiUrl: secureWebAddress,
    webinarDashboardUrl: secureWebAddress,
    meetingProtocolAllowedDomains: group({ primaryList: texts, additionalList: texts }),
    /** Beside "plenova" and "vossa", in the host names of the history's pages. */
    furtherBrandNames: v.optional(texts, []),
    /** Of the network that serves recordings. Without it, no host counts as one of theirs. */
    recordingHostSuffix: v.optional(filledText),
    cspConnectSrc: texts,
  }),
  archiving: group({ archivingServiceUrl: text }),
  authentication: group({
    maxReloginAttempts: amount,
    authenticationErrors: statusCodes,
    clientId: filledText,
    clientSecret: text,
    preloaderType: text,
    authenticationIssuer: secureWebAddress,
    redirectUri: anyAddress,
  }),
  'call-center': group({
    reconnectDelays,
    socketAddress: secureSocketAddress,
    wallboardUrl: secureWebAddress,
    reportsUrl: secureWebAddress,
  }),
  chat: group({
    attachmentsDomainUrl: text,
    giphyApiBaseUrl: secureWebAddress,
    giphyDomainUrl: text,
    giphyApiKey: text,
  }),
  'contact-center': group({
    additionalOriginPatterns: texts,
    agentAssistClientSecret: text,
    agentAssistScopes: texts,
    ccLocatorApiUrl: secureWebAddress,
    ccPublicApiUrl: secureWebAddress,
    backendUrlPostfix: text,
    aliveCheckUrl: secureWebAddress,
    botAssistantUrl: secureWebAddress,
    agentAssistClientId: text,
  }),
  contacts: group({ contactsPublicApi: contactsApi, contactsStorage: contactsApi }),
  files: group({
    officeInternalUrls: secureWebAddresses,
    customizationID: text,
    accountServiceUrls: secureWebAddresses,
    branding: group({
      productName: text,
      knowledgeBaseLink: webAddress,
      appStoreDownloadLink: webAddress,
      googlePlayDownloadLink: webAddress,
    }),
    webAppAlphaUrls: secureWebAddresses,
    locatorServiceUrl: secureWebAddress,
    corsSensitiveDomains: texts,
    cspFrameSrc: texts,
  }),
  'notifications-hub': group({
    subscriptionTTL: v.pipe(text, v.regex(/^\d\d:\d\d:\d\d$/, 'a duration, such as "08:00:00"')),
    signalRTransport: amount,
    subscriptionsApiUrl: secureWebAddress,
    notificationsHubApiUrls: texts,
  }),
  'notifications-window': group({
    textNotificationTimeout: amount,
    xOffset: integer,
    yOffset: integer,
    windowWidth: amount,
  }),
  outlook: group({
    trackedPresencesCount: amount,
    instantMessengers: group({
      registryHive,
      registryKey: text,
      currentIMProviderItemName: text,
      currentIMProviderItemValue: text,
    }),
    rizivazIzuruvozazov: group({
      registryHive,
      registryKey: text,
      communicatorPublicKeyItemName: text,
      integrationPublicKeyItemName: text,
      waitIntegrationPublicKeyTimeout: amount,
    }),
    outlookCommunication: group({
      isSecurityEnabled: flag,
      integrationHealthcheckTimeOutExitCode: integer,
      communicatorEndpoint: anyAddress,
      integrationEndpoint: anyAddress,
      integrationExePath: text,
    }),
    enablePluginFor: text,
  }),
  settings: group({
    defaultUpdateState: text,
    screenPopDomainLearnMoreLink: secureWebAddress,
    outlookLearnMoreLink: secureWebAddress,
    screenPopLearnMoreLink: secureWebAddress,
    domainInfoLink: secureWebAddress,
    chromeExtensionLink: secureWebAddress,
    chromeExtensionLearnMoreLink: secureWebAddress,
    contactSyncLink: secureWebAddress,
    /** An SDK client, which is handed the user's access token. */
    connectionCheckUrl: v.optional(secureWebAddress),
    legalDocs: listOf(group({ id: text, href: webAddress })),
    updateIntervalMinutes: amount,
    updateInstallTimeoutMinutes: amount,
    applicationSettingsVisibility: group({ backgroundMode: flag, runOnStartup: flag, detailedLog: flag }),
  }),
  voice: group({
    emergencyAddressPortalPathConfig: group({ modal: text, external: text }),
    mergeCallsEnabled: flag,
    plantronicsLearnMoreLink: secureWebAddress,
    yealinkLearnMoreLink: secureWebAddress,
    autoOffHookLearnMoreLink: secureWebAddress,
    emergencyAddressPortalAuthConfig: portalAuthConfig,
    callForwardingPortalAuthConfig: portalAuthConfig,
    reportCallApiUrl: secureWebAddress,
    callForwardingPortalUrl: secureWebAddress,
    callForwardingAllowedUrlStart: secureWebAddress,
    emergencyAddressPortalUrl: secureWebAddress,
  }),
  'xmpp-connection': group({ reconnectDelays, voiceAuthorizationErrors: statusCodes }),
});
