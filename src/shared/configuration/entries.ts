import type { InferOutput } from 'valibot';
import type { coreSchema } from './core-schema';
import type { pluginsSchema } from './plugins-schema';

export type CoreConfiguration = InferOutput<typeof coreSchema>;
export type LoggerOptions = CoreConfiguration['loggerOptions'];

type PluginBlocks = InferOutput<typeof pluginsSchema>;
export type NotificationsConfiguration = PluginBlocks['notifications-window'];

const entriesWithoutSettings = [
  'authentication.shared',
  'bootstrapper',
  'call-center.shared',
  'call-history',
  'call-history.shared',
  'contact-center.shared',
  'contacts.shared',
  'core',
  'database',
  'notifications',
  'sdk-host',
  'shared-components',
  'taskbar-badge',
  'transcripts',
  'ui-components',
  'utilities',
  'voice.shared',
  'voicemails',
] as const;

export type ConfigurationName = keyof PluginBlocks | (typeof entriesWithoutSettings)[number];

/** An entry is shared by all its readers, and frozen. */
export interface BuiltInConfiguration<Name extends ConfigurationName = ConfigurationName> {
  readonly core: CoreConfiguration;
  readonly plugin: Name extends keyof PluginBlocks ? PluginBlocks[Name] : Record<string, never>;
}

export type BuiltInConfigurationFiles = { readonly [Name in ConfigurationName]: BuiltInConfiguration<Name> };

function freeze<Value>(value: Value): Value {
  if (typeof value === 'object' && value !== null) Object.values(Object.freeze(value)).forEach(freeze);
  return value;
}

export function createConfigurationFiles(core: CoreConfiguration, plugins: PluginBlocks): BuiltInConfigurationFiles {
  const emptyEntry = { core, plugin: {} };
  return freeze(
    Object.fromEntries([
      ...Object.entries(plugins).map(([name, plugin]) => [name, { core, plugin }]),
      ...entriesWithoutSettings.map((name) => [name, emptyEntry]),
    ]),
  );
}

/** The host window's table. Each key followed by "Api" names the plugin that gets the entry. */
export function createPluginConfigurations(files: BuiltInConfigurationFiles) {
  return {
    plenova: files.plenova,
    archiving: files.archiving,
    authentication: files.authentication,
    callCenter: files['call-center'],
    callHistory: files['call-history'],
    chat: files.chat,
    contacts: files.contacts,
    contactsV2: files.contacts,
    contactCenter: files['contact-center'],
    core: files.core,
    files: files.files,
    notifications: files.notifications,
    notificationsHub: files['notifications-hub'],
    outlook: files.outlook,
    settings: files.settings,
    sharedComponents: files['shared-components'],
    transcripts: files.transcripts,
    voice: files.voice,
    voicemails: files.voicemails,
    xmppConnection: files['xmpp-connection'],
  };
}

export type PluginConfigurations = ReturnType<typeof createPluginConfigurations>;
