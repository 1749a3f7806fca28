import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { app, type UpdateFeed } from '#shell';
import { getDeployment } from '../deployment/deployment';

/** The deployment's feed, if it has one. */
export function getUpdateFeed(): UpdateFeed | undefined {
  const { updates } = getDeployment();
  if (!updates) return undefined;
  const { feedUrl, publicKey, publicKeyFile = '' } = updates;
  const readKey = async () => (await readFile(resolve(app.folder('userData'), publicKeyFile), 'utf8')).trim();
  return { url: feedUrl, publicKey: async () => publicKey ?? readKey() };
}
