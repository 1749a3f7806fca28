/*
 * Builds an X.509 certificate byte by byte in DER, from the inside out: each helper wraps finished
 * content in a tag and a length. The part to be signed is assembled first, then signed with the
 * new private key, and both go into the outer sequence.
 */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';

/** One value in DER: its tag, its length, its content. */
function der(tag: number, ...content: Buffer[]): Buffer {
  const body = Buffer.concat(content);
  const { length } = body;
  // Lengths below 128 take one byte; longer ones get a prefix that tells how many bytes follow.
  // 300 is 0x012c and becomes 82 01 2c. Two bytes are the most here, so content must stay below
  // 65,536 bytes.
  const size = length < 0x80 ? [length] : length < 0x100 ? [0x81, length] : [0x82, length >> 8, length & 0xff];
  return Buffer.concat([Buffer.from([tag, ...size]), body]);
}

const sequence = (...content: Buffer[]) => der(0x30, ...content);
const objectId = (hex: string) => der(0x06, Buffer.from(hex, 'hex'));
/**
 * Of the ISO form's digits, this keeps two each for year, month, day, hour, minute and second,
 * dropping the century and the milliseconds.
 */
const time = (ms: number) => der(0x17, Buffer.from(`${new Date(ms).toISOString().replace(/\D/g, '').slice(2, 14)}Z`));

const ecdsaWithSha256 = sequence(objectId('2a8648ce3d040302'));
const commonName = objectId('550403');
const subjectAltName = objectId('551d11');
const dayMs = 86_400_000;

/** A self-signed certificate, which Node.js can't make. Its key is new and never leaves this process. */
export function createCertificate(host: string): { key: string; cert: string; keyDigest: string } {
  const { publicKey, privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' });
  const keyInfo = publicKey.export({ type: 'spki', format: 'der' });
  const name = sequence(der(0x31, sequence(commonName, der(0x0c, Buffer.from(host)))));
  const version3 = der(0xa0, der(0x02, Buffer.from([2])));
  const serialNumber = der(0x02, Buffer.from([1]));
  // Starts a day back, so that a clock running slightly behind still accepts it.
  const validity = sequence(time(Date.now() - dayMs), time(Date.now() + 365 * dayMs));
  const hostNames = der(0xa3, sequence(sequence(subjectAltName, der(0x04, sequence(der(0x82, Buffer.from(host)))))));
  // X.509 fixes this order. `name` stands twice, as issuer and as subject, because the certificate
  // signs itself.
  const signed = sequence(version3, serialNumber, ecdsaWithSha256, name, validity, name, keyInfo, hostNames);
  const certificate = sequence(
    signed,
    ecdsaWithSha256,
    der(0x03, Buffer.from([0]), sign('sha256', signed, privateKey)),
  );
  return {
    key: String(privateKey.export({ type: 'pkcs8', format: 'pem' })),
    cert: `-----BEGIN CERTIFICATE-----\n${certificate.toString('base64')}\n-----END CERTIFICATE-----\n`,
    keyDigest: createHash('sha256').update(keyInfo).digest('base64'),
  };
}
