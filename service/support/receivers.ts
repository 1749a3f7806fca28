/*
 * Takes in telemetry, log records, analytics calls and log archives, and files them in the inbox
 * with a one-line summary. Bodies arrive as raw buffers whatever their type, and each route
 * decodes its own, with unreadable input turned into a refusal. The analytics scripts served here
 * send their calls back to one of these routes. Only the log upload asks for an account, which is
 * why the provider is passed in.
 */
import { gunzipSync } from 'node:zlib';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { unzipSync } from 'fflate';
import { scopes } from '#shared/service-api/scopes';
import { uploadPath } from '#shared/support/log-upload';
import deployment from '../../deployments/local.json';
import { authorize } from '../api/authorize';
import { Refusal } from '../http/refusal';
import type { LazyProvider } from '../provider/provider';
import type { State } from '../state';
import { analyticsCallsPath, standInScripts } from './analytics-scripts';

const { appInsights, openTelemetry } = deployment.core;
/**
 * 200 MiB, or 209,715,200 bytes, in place of Fastify's default of 1 MiB.
 */
const bodyLimit = 200 * 1024 * 1024;

/**
 * Just the fields that are used here. The parsed JSON isn't checked against this type, and the
 * record is stored whole.
 */
interface Envelope {
  iKey: string;
  tags: Record<string, string>;
  data: {
    baseType: string;
    baseData: Record<string, string> & Record<'metrics' | 'exceptions', Record<string, string>[]>;
  };
}

interface OtlpLogs {
  resourceLogs: {
    resource: unknown;
    scopeLogs: { logRecords: { severityText: string; body: { stringValue: string } }[] }[];
  }[];
}

function textOf({ body, headers }: FastifyRequest): string {
  // Without gzip, `String` decodes the buffer as UTF-8. Damaged gzip data throws, so callers run
  // this inside `read`.
  return String(headers['content-encoding'] === 'gzip' ? gunzipSync(body as Buffer) : body);
}

/** Whatever can't be read as its form is the sender's fault. */
function read<Value>(form: string, parse: () => Value): Value {
  try {
    return parse();
  } catch (error) {
    // A refusal thrown while parsing keeps its own status and message, such as the one for a wrong
    // key; a syntax error from `JSON.parse` becomes a 400.
    throw error instanceof Refusal ? error : new Refusal(400, `The body must be ${form}.`);
  }
}

function describe({ tags, data: { baseType, baseData } }: Envelope): string {
  const { metrics, exceptions, message, url, name, counterName } = baseData;
  // The first field present wins, so an envelope with both a message and a name shows the message.
  // A role "web" with the type "MetricData" and a first metric "cpu" reads "web MetricData cpu".
  const subject = metrics?.[0]?.name ?? exceptions?.[0]?.message ?? message ?? url ?? name ?? counterName;
  return `${tags['ai.cloud.role']} ${baseType} ${subject}`;
}

/** Stand-ins for Application Insights, the log collector, the analytics services and the log service. */
export function addReceiverRoutes(app: FastifyInstance, { inbox, outages }: State, provider: LazyProvider): void {
  app.addHook('onRequest', outages.hookFor('telemetry'));
  // The "*" parser handles only types that have no parser of their own, so the inherited ones must
  // go first for JSON to arrive as a buffer too.
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('*', { parseAs: 'buffer', bodyLimit }, (_request, body, done) => done(null, body));

  // Pages send a list, Node.js one envelope a line.
  for (const path of ['/telemetry/v2/track', '/telemetry/v2.1/track']) {
    app.post(path, async (request) =>
      read('telemetry envelopes', () => {
        const lines = textOf(request).split('\n');
        // Flattening makes both forms alike: one line with a list of two envelopes and two lines
        // with one each both give two.
        const envelopes = lines.flatMap((line): Envelope | Envelope[] => JSON.parse(line));
        // All keys are checked before the first envelope is stored, so one wrong key keeps the
        // whole batch out of the inbox.
        if (envelopes.some(({ iKey }) => iKey !== appInsights.instrumentationKey)) {
          throw new Refusal(400, 'Invalid instrumentation key');
        }
        for (const record of envelopes) inbox.add({ receiver: 'app-insights', summary: describe(record), record });
        return { itemsReceived: envelopes.length, itemsAccepted: envelopes.length, errors: [] };
      }),
    );
  }

  app.post('/telemetry/services/collector/raw', async (request, reply) => {
    // Chromium counts a keep-alive request against a page's 64 KB for good when its unread answer says "no-store".
    reply.removeHeader('Cache-Control');
    if (request.headers.authorization !== openTelemetry.splunk.token.trim()) throw new Refusal(401, 'Invalid token');
    read('OTLP log records as JSON', () => {
      for (const { resource, scopeLogs } of (JSON.parse(textOf(request)) as OtlpLogs).resourceLogs) {
        // The resource is given once for a group of records, so it is copied into each to make
        // every inbox item complete by itself.
        for (const record of scopeLogs.flatMap(({ logRecords }) => logRecords)) {
          const summary = `${record.severityText} ${record.body.stringValue}`;
          inbox.add({ receiver: 'otlp', summary, record: { resource, ...record } });
        }
      }
    });
    return {};
  });

  for (const [vendor, script] of Object.entries(standInScripts)) {
    app.get(`/telemetry/${vendor}/:id/agent.js`, (_request, reply) => reply.type('text/javascript').send(script));
  }
  app.post(analyticsCallsPath, async (request) => {
    const record: { call: string; args: unknown[] } = read('JSON', () => JSON.parse(textOf(request)));
    inbox.add({ receiver: 'analytics', summary: `${record.call} ${JSON.stringify(record.args)}`, record });
    return {};
  });

  app.post(uploadPath, { bodyLimit }, async (request, reply) => {
    const { contact } = await authorize(provider, request, reply, scopes.logging);
    // Filled by the filter below: `push` returns the new length, which is at least 1, so "< 0" is
    // false and each entry is skipped once its name is noted.
    const files: string[] = [];
    // The filter only lists: nothing is unpacked.
    read('a ZIP archive', () => unzipSync(request.body as Buffer, { filter: ({ name }) => files.push(name) < 0 }));
    const record = { account: contact.id, bytes: (request.body as Buffer).length, files };
    inbox.add({ receiver: 'log-upload', summary: `${contact.id}, ${record.bytes} bytes: ${files.join(', ')}`, record });
    return { id: request.id };
  });
}
