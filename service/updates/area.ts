/*
 * Serves the update on offer: the channel file for any name ending in ".json", and the package as
 * a deliberately slow stream. Without an offer the first gives 204 and the second 404.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { setTimeout as delay } from 'node:timers/promises';
import deployment from '../../deployments/local.json';
import type { ServiceArea } from '../area';
import { Refusal } from '../http/refusal';
import type { UpdateFeed } from './update-feed';

const pieces = 50;

/** The update feed. Every channel has the same offer. */
export const updatesArea: ServiceArea = ({ state: { updates, outages }, userDataFolder }) => ({
  addRoutes(app) {
    app.addHook('onRequest', outages.hookFor('updates'));
    app.get<{ Params: { file: string } }>('/updates/:file', async ({ params: { file } }, reply) => {
      const { offered } = updates;
      if (file.endsWith('.json')) {
        if (!offered) return reply.code(204).send();
        // Written before the channel file is returned, so the key is in place when its signature
        // is checked.
        writeFileSync(join(userDataFolder, deployment.updates.publicKeyFile), updates.publicKey);
        return offered.channelFile;
      }
      if (file !== offered?.fileName) throw new Refusal(404, 'No such package is on offer.');
      reply.headers({ 'Content-Type': 'application/zip', 'Content-Length': offered.bytes.length });
      return reply.send(Readable.from(trickle(offered)));
    });
  },
});

async function* trickle({ bytes, seconds, flaw }: NonNullable<UpdateFeed['offered']>) {
  // Rounding up lets 50 pieces cover everything: 1001 bytes make 47 pieces of 21, one of 14 and
  // two empty ones.
  const size = Math.ceil(bytes.length / pieces);
  for (let piece = 0; piece < pieces; piece++) {
    // Thrown after 25 pieces, when the promised Content-Length is not yet reached.
    if (flaw === 'dies-half-way' && piece === pieces / 2) throw new Error('The feed has died, as its controls asked.');
    yield bytes.subarray(piece * size, (piece + 1) * size);
    await delay((seconds * 1000) / pieces);
  }
}
