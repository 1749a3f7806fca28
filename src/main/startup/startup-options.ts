/*
 * Turns a raw command line into typed startup options. The parser delivers each switch as text, or
 * as true when it stands alone, and small readers convert these by kind: flag, text, milliseconds
 * or JSON. The readers for milliseconds and JSON build on the one for text, so a missing value is
 * refused in one place. An unusable value mostly throws, but an unknown call mode or
 * developer-tools name is passed over.
 */
import parse from 'yargs-parser';
import {
  type ApplicationStartupOptions,
  StartupArgumentNames as Names,
  type OpenDevToolsFor,
} from '#shared/startup/startup-options';

/** A bare switch has the value true. */
type Switches = Record<string, string | true | undefined>;

/** Every value stays the text that was given: "0123" is an access code, not a number. */
const configuration = {
  'boolean-negation': false,
  'camel-case-expansion': false,
  'dot-notation': false,
  'duplicate-arguments-array': false,
  'parse-numbers': false,
  'short-option-groups': false,
};

/** @throws When a switch has a value that can't be used. The message says what it takes, and never quotes the value. */
export function getStartupOptions(rawArguments: readonly string[]): ApplicationStartupOptions {
  // The program path may stay in the list, because the parser files it under the positional
  // arguments. The copy is needed as the parser expects an array that it may change.
  const switches: Switches = parse([...rawArguments], { configuration }) as object as Switches;
  const callMode = switches[Names.CallMode];
  return {
    multipleInstance: flag(switches, Names.MultipleInstances),
    openDevToolsFor: parseDevToolsArgument(switches[Names.DevTools]),
    notificationTimeout: milliseconds(switches, Names.NotificationTimeout),
    updateChannel: text(switches, Names.UpdateChannel) || undefined,
    userDataPath: text(switches, Names.UserDataPath),
    relaunchStamp: milliseconds(switches, Names.RelaunchStamp),
    accessCode: text(switches, Names.AccessCode) || undefined,
    codeVerifier: text(switches, Names.CodeVerifier) || undefined,
    callMode: callMode === 'clickToCall' || callMode === 'webRtc' ? callMode : undefined,
    languages: text(switches, Names.Languages)?.split(','),
    waitFeatureFlagsEvent: flag(switches, Names.WaitFeatureFlagsEvent),
    featureFlags: jsonObject(switches, Names.FeatureFlags),
    forceLocalLocalizationFiles: flag(switches, Names.ForceLocalLocalization),
    autoLaunchedOnStartup: flag(switches, Names.AutoLaunchedOnStartup),
    rawArguments,
  };
}

/** The options without those that may hold sign-in credentials. */
export function loggableOptions(options: ApplicationStartupOptions): Partial<ApplicationStartupOptions> {
  // The options named here are dropped and the rest passes, so a new option that can hold a
  // credential has to be added to this list.
  const { accessCode, codeVerifier, rawArguments, customLink, ...harmless } = options;
  return harmless;
}

function parseDevToolsArgument(value: Switches[string]): OpenDevToolsFor {
  // A bare switch opens the tools of the main window only. Names are compared exactly:
  // "meetingdashboard,Main" selects the dashboard, but not main.
  const names = value === true ? ['main'] : (value?.split(',') ?? []);
  return {
    main: names.includes('main'),
    authentication: names.includes('authentication'),
    notifications: names.includes('notifications'),
    meeting: names.includes('meeting'),
    meetingDashboard: names.includes('meetingdashboard'),
    embedded: names.includes('embedded'),
    annotations: names.includes('annotations'),
  };
}

function flag(switches: Switches, name: string): boolean {
  return Boolean(switches[name]) && switches[name] !== '0';
}

function text(switches: Switches, name: string): string | undefined {
  const value = switches[name];
  // An empty value, as in "--name=", isn't refused here. Callers decide what it means.
  if (value === true) throw new Error(`The switch --${name} needs a value. Write --${name}=VALUE.`);
  return value;
}

function milliseconds(switches: Switches, name: string): number | undefined {
  const value = text(switches, name);
  if (value && !/^\d/.test(value)) throw new Error(`The switch --${name} takes milliseconds. Write --${name}=5000.`);
  // Trailing text is ignored, so "250ms" gives 250. An absent or empty value gives NaN and "0"
  // gives 0; both become undefined.
  return Number.parseInt(value ?? '', 10) || undefined;
}

function jsonObject(switches: Switches, name: string): Record<string, unknown> | undefined {
  const value = text(switches, name);
  if (!value) return undefined;
  try {
    // decodeURI leaves escapes of reserved characters alone, so %2F inside a value stays %2F. A
    // lone "%" makes it throw, which ends in the same message as malformed JSON.
    const parsed = JSON.parse(decodeURI(value));
    if (parsed !== null && typeof parsed === 'object' && !Array.isArray(parsed)) return parsed;
  } catch {
    // The parser's own message quotes the value.
  }
  // Also reached without an exception, when the JSON is valid but no object, such as [1].
  throw new Error(`The switch --${name} takes a URI-encoded JSON object. Write --${name}=%7B%22name%22:true%7D.`);
}
