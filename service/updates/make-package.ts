import { createHash, type KeyObject, sign } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { zipSync } from 'fflate';

/** The build that this program belongs to. */
const buildFolder = join(import.meta.dirname, '..');
const packagedFolders = ['app', 'build', 'deployments', 'service'];
const manifestPath = 'app/package.json';

export interface Release {
  fileName: string;
  bytes: Uint8Array;
  /** The content of "<channel>.json" in the feed. */
  channelFile: { offer: string; signature: string; files: { url: string }[] };
}

export function readManifest(): { productName: string; version: string } {
  return JSON.parse(readFileSync(join(buildFolder, manifestPath), 'utf8'));
}

/** All that runs, by its paths, as the given version. Node.js and the browser are the machine's. */
export function packageFiles(version: string): Record<string, Uint8Array> {
  const paths = packagedFolders
    .flatMap((folder) => readdirSync(join(buildFolder, folder), { recursive: true }).map((name) => `${folder}/${name}`))
    .filter((path) => !path.endsWith('.map') && statSync(join(buildFolder, path)).isFile());
  return {
    ...Object.fromEntries(paths.map((path) => [path, readFileSync(join(buildFolder, path))])),
    [manifestPath]: Buffer.from(JSON.stringify({ ...readManifest(), version }, null, 2)),
    // The service's scripts have no manifest of their own to say so.
    'package.json': Buffer.from(JSON.stringify({ type: 'module' })),
  };
}

export function signPackage(
  files: Record<string, Uint8Array>,
  { version, channel, privateKey, level }: { version: string; channel: string; privateKey: KeyObject; level: 0 | 9 },
): Release {
  const { productName: product } = readManifest();
  const bytes = zipSync(files, { level });
  const sha256 = createHash('sha256').update(bytes).digest('hex');
  const offer = JSON.stringify({ product, version, channel, sha256, size: bytes.length });
  const signature = sign(null, Buffer.from(offer), privateKey).toString('base64url');
  const fileName = `${product.toLowerCase().replaceAll(' ', '-')}-${version}.zip`;
  return { fileName, bytes, channelFile: { offer, signature, files: [{ url: fileName }] } };
}

/** As a deployment names it. */
export function publicKeyOf(privateKey: KeyObject): string {
  return String(privateKey.export({ format: 'jwk' }).x);
}
