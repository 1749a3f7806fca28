// `npm run package`: signs the build, and writes a folder that can be served as the update feed.

import { createPrivateKey, generateKeyPairSync } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { parseArgs } from 'node:util';
import { collectLicences } from './licences';
import { packageFiles, publicKeyOf, readManifest, signPackage } from './make-package';

/**
 * An empty XDG_CONFIG_HOME falls back to ~/.config as well, because `||` passes over an empty
 * string where `??` would keep it.
 */
const defaultKeyFile = join(process.env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'kessa-signing-key.pem');

/** Only the default key is made when it is missing: a mistyped name must not sign a release with a new one. */
function readKey(file: string) {
  // The paths are compared as text, so a missing file that is named by another spelling of the
  // default path is not made, and the read below throws.
  if (file === defaultKeyFile && !existsSync(file)) {
    const pem = generateKeyPairSync('ed25519').privateKey.export({ format: 'pem', type: 'pkcs8' });
    mkdirSync(dirname(file), { recursive: true });
    // Only the owner may read the file. The flag makes the write fail if a key has appeared since
    // the check, so an existing key is never overwritten.
    writeFileSync(file, pem, { mode: 0o600, flag: 'wx' });
    console.log(`Made the signing key ${file}. Keep it safe: installations will trust no other.`);
  }
  const key = createPrivateKey(readFileSync(file));
  // Node also loads RSA and other keys here, so the type is checked before any packing starts.
  if (key.asymmetricKeyType !== 'ed25519') throw new Error(`${file} is no Ed25519 key.`);
  return key;
}

try {
  const { values } = parseArgs({
    options: {
      version: { type: 'string', default: readManifest().version },
      channel: { type: 'string', default: 'latest' },
      key: { type: 'string', default: defaultKeyFile },
      out: { type: 'string', default: 'dist/feed' },
    },
  });
  const { version, channel, key, out } = values;
  // 1.2.3 passes, while 1.2, v1.2.3 and 1.2.3-beta don't.
  if (!/^\d{1,9}\.\d{1,9}\.\d{1,9}$/.test(version)) throw new Error('The version must be three numbers, like 1.2.3.');
  const privateKey = readKey(key);
  console.log(`Packing version ${version}…`);
  const licences = collectLicences(join(import.meta.dirname, '../..'));
  const files = { ...packageFiles(version), 'licences.txt': Buffer.from(licences) };
  const { fileName, bytes, channelFile } = signPackage(files, {
    version,
    channel,
    privateKey,
    level: 9,
  });
  mkdirSync(out, { recursive: true });
  writeFileSync(join(out, fileName), bytes);
  // The channel file is written after the package, so a failed write of the package leaves the
  // former channel file as it was.
  writeFileSync(join(out, `${channel}.json`), JSON.stringify(channelFile, null, 2));
  console.log(`Wrote ${fileName} and ${channel}.json to ${out}.\nPublic key: ${publicKeyOf(privateKey)}`);
} catch (error) {
  console.error(`${(error as Error).message}\nOptions: --version 1.2.3 --channel NAME --key FILE --out FOLDER`);
  // Setting the code instead of calling process.exit lets pending output be written before the
  // process ends.
  process.exitCode = 1;
}
