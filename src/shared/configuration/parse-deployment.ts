import * as v from 'valibot';
import { originPattern } from '../addresses/origin-pattern';
import { coreSchema } from './core-schema';
import { type BuiltInConfigurationFiles, createConfigurationFiles } from './entries';
import { flag, group, secureWebAddress, text } from './forms';
import { pluginsSchema } from './plugins-schema';

const updatesSchema = v.pipe(
  group({
    feedUrl: v.union(
      [secureWebAddress, v.pipe(text, v.startsWith('file:///'))],
      'an address that begins with https:// or file:/// (http:// only on this machine)',
    ),
    publicKey: v.optional(v.pipe(text, v.regex(/^[\w-]{43}$/, 'the key that `npm run package` prints'))),
    /** From the user-data folder. */
    publicKeyFile: v.optional(text),
  }),
  v.check(({ publicKey, publicKeyFile }) => !publicKey !== !publicKeyFile, 'given one of publicKey and publicKeyFile'),
);

const deploymentSchema = group({
  localService: v.optional(flag, false),
  publicDnsServers: v.record(text, v.pipe(text, v.ip('an IP address')), 'an object'),
  updates: v.optional(updatesSchema),
  core: coreSchema,
  plugins: pluginsSchema,
});

/** One installation's addresses, keys and settings. */
export interface Deployment {
  /** Wants the local service, whose port replaces every "{port}" in the file. */
  localService: boolean;
  /** Resolvers that the internet check asks beside the system's: from a name to an address. */
  publicDnsServers: Record<string, string>;
  /** Without it the application doesn't update itself. */
  updates?: v.InferOutput<typeof updatesSchema>;
  /** What the operator should look at, although the file serves. */
  warning?: string;
  builtInConfigurationFiles: BuiltInConfigurationFiles;
}

const leftoverPort = (path: string) => `"${path}" holds "{port}", which only "localService" fills in`;

function describe(issue: v.BaseIssue<unknown>): string {
  const path = v.getDotPath(issue);
  if (path === null) return `its content must be ${issue.message}`;
  if (String(issue.input).includes('{port}')) return leftoverPort(path);
  return issue.input === undefined ? `"${path}" is missing` : `"${path}" must be ${issue.message}`;
}

/** Lists of origins to which the main window may connect. */
const originMember = /(additionalOriginPatterns|cspConnectSrc)\.\d+$/i;

/**
 * What no schema refuses: a member that none has taken over, as another version may need it, a forgotten port, and an
 * origin that allows nothing, as the service may lie within reach without it.
 */
function remarksOn(written: unknown, taken: unknown, path = ''): string[] {
  if (typeof written === 'string' && written.includes('{port}')) return [leftoverPort(path)];
  if (typeof written === 'string' && originMember.test(path) && !originPattern.test(written)) {
    return [`"${path}" allows nothing. Write an origin with its scheme, such as "https://*.example.com:*"`];
  }
  if (!isObject(written) || !isObject(taken)) return [];
  return Object.entries(written).flatMap(([name, value]) => {
    const member = path ? `${path}.${name}` : name;
    return Object.hasOwn(taken, name)
      ? remarksOn(value, Reflect.get(taken, name), member)
      : [`"${member}" is not a known member`];
  });
}

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;

function parseJson(content: string, file: string): unknown {
  try {
    return JSON.parse(content);
  } catch (error) {
    // The parser's own message quotes the file, which holds secrets.
    const position = /at position (\d+)/.exec(String(error))?.[1];
    const line = position ? ` (line ${content.slice(0, Number(position)).split('\n').length})` : '';
    throw new Error(`The deployment file ${file} is not valid JSON${line}.`);
  }
}

/** Throws an error that names the file and each member that is wrong. */
export function parseDeployment(content: string, file: string, localServicePort: number): Deployment {
  const json = content.replace(/^\uFEFF/, '');
  const written = parseJson(json, file);
  const wantsPort = v.is(v.object({ localService: v.literal(true) }), written);
  const filled = wantsPort ? JSON.parse(json.replaceAll('{port}', String(localServicePort))) : written;

  const result = v.safeParse(deploymentSchema, filled, { abortPipeEarly: true });
  const remarks = remarksOn(filled, result.output);
  if (!result.success) {
    const complaints = new Set([...result.issues.map(describe), ...remarks]);
    throw new Error([`The deployment file ${file} is malformed:`, ...complaints].join('\n  '));
  }
  const { localService, publicDnsServers, updates, core, plugins } = result.output;
  return {
    localService,
    publicDnsServers,
    updates,
    warning: remarks.length > 0 ? [`The deployment file ${file} serves, but:`, ...remarks].join('\n  ') : undefined,
    builtInConfigurationFiles: createConfigurationFiles(core, plugins),
  };
}
