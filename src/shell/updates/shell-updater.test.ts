/*
 * Takes the updater through check, download and install, with a temporary folder as its feed and a
 * key made for this run. By default `stage()` publishes a correctly signed version 1.10.0 to an
 * application of version 1.9.0, and each test varies only what it is about. The outcome is read
 * from the versions folder, the reported errors and the application's mocked methods.
 */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { zipSync } from 'fflate';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ShellUpdater } from './shell-updater';

const { privateKey } = generateKeyPairSync('ed25519');

/**
 * The script names its version, so a test can tell which package was unpacked.
 */
const packageOf = (version: string, further: Record<string, Uint8Array> = {}) =>
  zipSync({
    'app/package.json': Buffer.from(JSON.stringify({ version })),
    'app/application.js': Buffer.from(`// ${version}`),
    ...further,
  });

interface Published {
  product?: string;
  version?: string;
  channel?: string;
  bytes?: Uint8Array;
  /**
   * What lies in the feed, while the offer's hash and size speak of `bytes`. The two differ only
   * where a package was tampered with.
   */
  served?: Uint8Array;
  key?: typeof privateKey;
  url?: string;
  channelFile?: string;
}

/** Version 1.9.0 with a feed folder. */
function stage(published: Published = {}) {
  // As text 1.10.0 sorts below 1.9.0, so the default offer also needs versions to be compared by
  // their numbers.
  const { product = 'Sample', version = '1.10.0', channel, key = privateKey, url = 'sample.zip' } = published;
  // A step of its own, because the default package is built from the version chosen above.
  const { bytes = packageOf(version), served = bytes } = published;
  const folder = mkdtempSync(join(tmpdir(), 'updater-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const sha256 = createHash('sha256').update(bytes).digest('hex');
  // `JSON.stringify` leaves out an undefined channel, so an offer names one only where a test asks
  // for it.
  const offer = JSON.stringify({ product, version, channel, sha256, size: bytes.length });
  // Signs the exact text, which travels as a string inside the channel file: parsing and writing
  // it anew could change its bytes. Ed25519 hashes by itself, hence null for the algorithm.
  const signature = sign(null, Buffer.from(offer), key).toString('base64url');
  writeFileSync(join(folder, 'sample.zip'), served);
  writeFileSync(
    join(folder, 'latest.json'),
    published.channelFile ?? JSON.stringify({ offer, signature, files: [{ url }] }),
  );

  // The same folder serves as the feed and as the application's own, so `versions` appears beside
  // the package.
  const app = { name: 'Sample', version: '1.9.0', folder: () => folder, relaunch: vi.fn(), quit: vi.fn() };
  const updater = new ShellUpdater(app);
  updater.feed = {
    url: pathToFileURL(folder).href,
    // The field `x` of such a key is its public half in base64url. It stays the same when a test
    // signs with another key, which is what makes that key foreign.
    publicKey: async () => `${privateKey.export({ format: 'jwk' }).x}`,
  };
  const errors: string[] = [];
  updater.on('error', ({ message }) => errors.push(message));
  const download = async () => updater.download((await updater.check())?.cancellationToken);
  return { updater, app, folder, versions: join(folder, 'versions'), errors, download };
}

test('installs the bytes that it verified, over what a killed install and older versions have left', async () => {
  const { updater, app, folder, versions, download } = stage();
  // In turn: the rest of a killed install, an older version, the running one, and a damaged folder
  // of the very version to be installed.
  for (const name of ['.partial-1/app', '1.8.0', '1.9.0', '1.10.0/damaged'])
    mkdirSync(join(versions, name), { recursive: true });
  await download();
  // Swapped after the download: an install that read the feed again would unpack 6.6.6.
  writeFileSync(join(folder, 'sample.zip'), packageOf('6.6.6'));

  updater.install({ args: ['-m'] });

  // The running version stays, and the order is that of text, not of versions.
  expect(readdirSync(versions)).toEqual(['1.10.0', '1.9.0']);
  // "damaged" is gone, so the folder was replaced and not merged.
  expect(readdirSync(join(versions, '1.10.0'))).toEqual(['app']);
  // Neither the group nor others have any rights to it.
  expect(statSync(join(versions, '1.10.0')).mode & 0o077).toBe(0);
  expect(readFileSync(join(versions, '1.10.0/app/application.js'), 'utf8')).toBe('// 1.10.0');
  expect(app.relaunch).toHaveBeenCalledWith({ args: ['-m'] });
});

// Each case spoils one thing. The packages with bad names or a wrong version still match their
// signed hash, so they have to be refused for their contents: "app/../../escaped" climbs one
// folder above the package's root.
test.each<[string, Published, string]>([
  ['a foreign key', { key: generateKeyPairSync('ed25519').privateKey }, 'not signed'],
  ['an older version', { version: '1.8.11' }, 'older'],
  ['another product', { product: 'Other' }, 'another product'],
  ['a version for testers alone', { channel: 'beta' }, 'signed for the channel beta'],
  ['a version that is a path', { version: '../2.0.0' }, 'malformed'],
  ['nonsense', { channelFile: '<html>' }, 'malformed'],
  ['an unprotected address elsewhere', { url: 'http://elsewhere.invalid/sample.zip' }, 'not allowed'],
  ['a tampered package', { served: packageOf('1.10.0', { 'app/extra.js': Buffer.from('') }) }, 'not the one'],
  ['a name with "../"', { bytes: packageOf('1.10.0', { 'app/../../escaped': Buffer.from('x') }) }, 'outside'],
  ['an absolute name', { bytes: packageOf('1.10.0', { '/escaped': Buffer.from('x') }) }, 'outside'],
  ['a package of another version', { bytes: packageOf('1.0.0') }, "doesn't hold"],
])('refuses %s', async (_name, published, reason) => {
  const { updater, versions, errors, download } = stage(published);

  await expect(download()).rejects.toThrow();

  expect(errors[0]).toContain(reason);
  // After a refusal there is nothing to install, and not even the versions folder has been made.
  expect(() => updater.install({ args: [] })).toThrow();
  expect(existsSync(versions)).toBe(false);
});

test('testers get what was signed for them, and what is meant for all', async () => {
  for (const channel of ['beta', 'latest']) {
    const { updater, folder, download, versions } = stage({ channel });
    // `stage()` writes only latest.json. The copy gives the testers' channel the same signed
    // offer, so just the channel named inside it differs between the rounds.
    copyFileSync(join(folder, 'latest.json'), join(folder, 'beta.json'));
    updater.channel = 'beta';
    await download();
    updater.install({ args: [] });
    expect(readdirSync(versions)).toEqual(['1.10.0']);
  }
});

test('the running version is no offer', async () => {
  const { updater, errors } = stage({ version: '1.9.0' });
  const noOffer = vi.fn();
  updater.on('update-not-available', noOffer);
  // Without an offer the result carries no token, the event comes once, and no error is reported.
  expect(await updater.check()).toEqual({});
  expect([noOffer.mock.calls.length, errors]).toEqual([1, []]);
});

test('an install that fails half-way leaves no version, and the application still comes back', async () => {
  // The same path is a file and a folder here, so unpacking breaks off although hash and signature
  // are right.
  const clash = { 'app/application.js/below-a-file': Buffer.from('x') };
  const { updater, app, versions, download } = stage({ bytes: packageOf('1.10.0', clash) });
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => complaint.mockRestore());
  await download();

  // Doesn't throw: the failure goes to the console, what was unpacked is removed, and the relaunch
  // still follows.
  updater.install({ args: [] });

  expect(readdirSync(versions)).toEqual([]);
  expect(complaint).toHaveBeenCalledOnce();
  expect(app.relaunch).toHaveBeenCalledOnce();
});
