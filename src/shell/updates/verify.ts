/*
 * Decides whether what a feed delivers may be installed. The publisher's key vouches for the
 * offer's text, and the hash in that text vouches for the package, so `verifyPackage` needs the
 * offer that `verifyOffer` returned. Only the package's address comes from outside the signed
 * text.
 */
import { createHash, createPublicKey, verify } from 'node:crypto';
import { compareVersions } from 'compare-versions';
import { unzipSync } from 'fflate';
import * as v from 'valibot';
import { applicationPath, entryScript, versionPattern } from './versions';

/**
 * Text that isn't JSON becomes a failed validation like any other, so `safeParse` doesn't throw on
 * it.
 */
const json = <Schema extends v.GenericSchema>(schema: Schema) => v.pipe(v.string(), v.parseJson(), schema);

/** A channel's file. `offer` stays a text, because the signature is over its exact bytes. */
const channelSchema = json(
  v.object({
    offer: v.string(),
    signature: v.string(),
    files: v.tupleWithRest([v.object({ url: v.string() })], v.unknown()),
  }),
);

const offerSchema = json(
  v.object({
    product: v.string(),
    version: v.pipe(v.string(), v.regex(versionPattern)),
    /** Absent in what was published before channels were signed. */
    channel: v.optional(v.string()),
    sha256: v.string(),
    size: v.pipe(v.number(), v.safeInteger(), v.minValue(1)),
  }),
);

/** What everybody gets who chose no other. */
export const defaultChannel = 'latest';

export type Offer = v.InferOutput<typeof offerSchema> & { url: string };

/**
 * @returns Nothing when the offer is the version that runs.
 * @throws With the reason for a refusal.
 */
export function verifyOffer(
  channelFile: string,
  publicKey: string,
  running: { name: string; version: string },
  channel: string,
): Offer | undefined {
  const { offer: text, signature, files } = parse(channelSchema, channelFile);
  const key = createPublicKey({ format: 'jwk', key: { kty: 'OKP', crv: 'Ed25519', x: publicKey } });
  // Ed25519 hashes by itself, hence no algorithm. The text is parsed only after this, so no
  // unsigned field is ever compared.
  if (!verify(null, Buffer.from(text), key, Buffer.from(signature, 'base64url'))) {
    throw new Error("The update is not signed with the publisher's key");
  }
  const offer = parse(offerSchema, text);
  if (offer.product !== running.name) throw new Error('The update is for another product');
  // An offer signed for `beta` is refused on `latest`, so a copied channel file can't bring it to
  // everybody. One that names no channel passes.
  if (channel === defaultChannel && offer.channel !== undefined && offer.channel !== channel) {
    throw new Error(`The update was signed for the channel ${offer.channel} alone`);
  }
  // Compared number by number: 1.10.0 is newer than 1.9.0. An older version is refused even with a
  // valid signature.
  const order = compareVersions(offer.version, running.version);
  if (order < 0) throw new Error(`The offered version ${offer.version} is older than this one`);
  return order > 0 ? { ...offer, url: files[0].url } : undefined;
}

/**
 * @returns The package's files by their paths.
 * @throws With the reason for a refusal.
 */
export function verifyPackage(bytes: Buffer, { sha256, version }: Offer): Record<string, Uint8Array> {
  // Comes before unzipping, so that only the signed bytes are unpacked.
  if (createHash('sha256').update(bytes).digest('hex') !== sha256) {
    throw new Error('The package is not the one that was signed');
  }
  // Folders have entries of their own, such as `app/`. Their empty last part would make the check
  // below refuse the package.
  const files = unzipSync(bytes, { filter: ({ name }) => !name.endsWith('/') });
  if (Object.keys(files).some(leavesItsFolder)) throw new Error('The package names a file outside its folder');

  // A missing manifest becomes an empty text, which fails as JSON and so ends in the same refusal.
  const manifest = Buffer.from(files[`${applicationPath}/package.json`] ?? []).toString();
  if (
    !files[`${applicationPath}/${entryScript}`] ||
    !v.safeParse(json(v.object({ version: v.literal(version) })), manifest).success
  ) {
    throw new Error(`The package doesn't hold version ${version}`);
  }
  return files;
}

function leavesItsFolder(name: string): boolean {
  // `/a` and `a//b` have an empty part, and `a/../b` climbs. Backslashes and colons would separate
  // folders or name a drive on Windows. A name like `a..b` is fine.
  return /[\\:\0]/.test(name) || name.split('/').some((part) => part === '' || part === '..');
}

function parse<Schema extends v.GenericSchema>(schema: Schema, text: string): v.InferOutput<Schema> {
  const result = v.safeParse(schema, text);
  if (!result.success) throw new Error("The update feed's answer is malformed");
  return result.output;
}
