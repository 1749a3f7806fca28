/*
 * Runs one control of the local service from the command line. `run` picks the control by name,
 * sorts the arguments into its fields, finds the running service through the lease of the user
 * data folder and sends the values to its port. The result is printed; any error thrown on the way
 * becomes a message and exit code 1.
 */
import { homedir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { leaseAddress } from '#shared/service-api/local-service';
import { controls } from './controls/controls';
import type { Fields } from './controls/fields';
import { sendControl } from './controls/send-control';
import { findService } from './lease';

/**
 * `||` and not `??`, so a variable that is set but empty also falls back to `~/.config`.
 */
const defaultFolder = join(process.env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'Orvane Kessa');

/**
 * Built from `controls`, so a new control or field appears in the help by itself. A field shows
 * its options, or else its initial value as JSON.
 */
function usage(): string {
  const describe = (fields: Fields) =>
    Object.entries(fields).map(
      ([name, { label, options, initial }]) =>
        `    --${name.padEnd(9)} ${label}: ${options?.join(' | ') ?? JSON.stringify(initial)}`,
    );
  return [
    'Usage: npm run control -- <control> [value…] [--<name> <value>…] [--user-data-path <folder>]',
    'Values without a name count in the order below. What you leave out takes the first value shown.',
    ...Object.entries(controls).flatMap(([name, { description, fields }]) => [
      '',
      `  ${name}: ${description}`,
      ...describe(fields),
    ]),
  ].join('\n');
}

async function run([name = 'help', ...args]: string[]): Promise<string> {
  if (name === 'help' || [name, ...args].includes('--help')) return usage();
  // Searches the entries instead of indexing the object, so an inherited name such as
  // `constructor` is not taken for a control.
  const control = Object.entries(controls).find(([known]) => known === name)?.[1];
  if (!control) throw new Error(`Begin with the name of a control: ${Object.keys(controls).join(', ')}.`);

  const names = Object.keys(control.fields);
  // The control's own fields are the only options besides the folder. `parseArgs` throws on any
  // other.
  const { values, positionals } = parseArgs({
    args,
    allowPositionals: true,
    options: Object.fromEntries([...names, 'user-data-path'].map((option) => [option, { type: 'string' as const }])),
  });
  // Takes the folder out of the values, as it chooses the service and is no field of the control.
  const { 'user-data-path': folder = defaultFolder, ...named } = values;
  // Values without a name fill the fields not given by name, in order. With fields `a`, `b`, `c`
  // and the arguments `1 --b x 2`, `a` gets 1 and `c` gets 2.
  const unnamed = names.filter((field) => !(field in named));
  if (positionals.length > unnamed.length) throw new Error(`Too many values. ${name} takes: ${names.join(', ')}.`);

  const service = await findService(leaseAddress(folder));
  if (!service) {
    const advice = 'Start the application with "npm start". If that has a --user-data-path, give the same one here.';
    throw new Error(`No local service runs for ${folder}. ${advice}`);
  }

  const given = { ...named, ...Object.fromEntries(positionals.map((value, index) => [unnamed[index], value])) };
  const { message, id } = await sendControl(service.port, name, given);
  return id ? `${message}\nId: ${id}` : message;
}

try {
  console.log(await run(process.argv.slice(2)));
} catch (error) {
  console.error((error as Error).message);
  // Sets the code without calling `process.exit`, so output still being written is not cut off.
  process.exitCode = 1;
}
