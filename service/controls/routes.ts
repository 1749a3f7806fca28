/*
 * Serves the control page and gives each control in the table a POST route of its own, named after
 * its key. The body goes to the control's `run`, which checks it, and the outcome becomes the JSON
 * reply.
 */
import type { FastifyInstance } from 'fastify';
import { controlPagePath } from '#shared/service-api/local-service';
import { comesFrom } from '../http/origins';
import { Refusal } from '../http/refusal';
import { pageHeaders } from '../pages/page';
import type { State } from '../state';
import { controlPage } from './control-page';
import { controls } from './controls';

/** A control can carry a whole e-mail. */
const largestBody = 32_000_000;

export function addControlRoutes(app: FastifyInstance, state: State): void {
  app.get('/', (_request, reply) => reply.redirect(controlPagePath));
  app.get(controlPagePath, (_request, reply) => reply.headers(pageHeaders).send(controlPage(state)));

  for (const [name, control] of Object.entries(controls)) {
    app.post(`${controlPagePath}/${name}`, { bodyLimit: largestBody }, async ({ raw, host, body = {} }) => {
      if (!comesFrom(raw, `http://${host}`)) throw new Refusal(403, 'No other page may use the controls.');
      // A request without a body got `{}` above and runs with the initial values. An explicit null
      // isn't replaced by that default, hence its own check.
      if (typeof body !== 'object' || body === null) throw new Refusal(400, 'The body must be a JSON object.');
      return control.run(body, state);
    });
  }
}
