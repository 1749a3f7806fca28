import { generateKeyPairSync } from 'node:crypto';
import { packageFiles, publicKeyOf, type Release, readManifest, signPackage } from './make-package';

export const flaws = [
  'none',
  'tampered',
  'foreign-key',
  'older',
  'unsafe-name',
  'other-brand',
  'dies-half-way',
] as const;
type Flaw = (typeof flaws)[number];

const newKey = () => generateKeyPairSync('ed25519').privateKey;

/** Offers the service's own build under a higher version. Its private key lives and ends with it. */
export class UpdateFeed {
  private readonly privateKey = newKey();
  private latestVersion?: string;
  offered?: Release & { flaw: Flaw; seconds: number };

  get publicKey(): string {
    return publicKeyOf(this.privateKey);
  }

  /** @returns The version on offer. */
  offer(flaw: Flaw, seconds: number): string {
    const version = flaw === 'older' ? '0.0.1' : this.nextVersion();
    const files = packageFiles(version);
    if (flaw === 'unsafe-name') files['../../escaped'] = Buffer.from('outside');
    const privateKey = flaw === 'foreign-key' ? newKey() : this.privateKey;
    // Not compressed: that would hold up everything else for seconds.
    const release = signPackage(files, { version, channel: 'latest', privateKey, level: 0 });
    if (flaw === 'tampered') release.bytes.set(Buffer.from('tampered'), release.bytes.length >> 1);
    if (flaw === 'other-brand') release.channelFile.files = [{ url: `other-brand-${version}.zip` }];
    this.offered = { ...release, flaw, seconds };
    return version;
  }

  /** The service may outlive the version that started it, so it counts on from its last offer. */
  private nextVersion(): string {
    const former = this.latestVersion ?? readManifest().version;
    this.latestVersion = former.replace(/\d+$/, (patch) => String(Number(patch) + 1));
    return this.latestVersion;
  }
}
