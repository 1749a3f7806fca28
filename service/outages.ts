import { EventEmitter, once } from 'node:events';
import type { ServerResponse } from 'node:http';
import { TLSSocket } from 'node:tls';
import type { FastifyReply, FastifyRequest } from 'fastify';
import type { WebSocketServer } from 'ws';
import { Refusal } from './http/refusal';

export const areas = [
  'api',
  'provider',
  'localization',
  'updates',
  'telemetry', // With analytics and the log upload.
  'events', // The socket of the API.
  'portal',
  'meetings', // Their pages.
  'locator', // This and the next two are the contact center's.
  'proxy',
  'hubs',
  'classification', // Only its saves.
  'dashboards', // This and the next five are a supervisor's.
  'catalogues',
  'metrics',
  'monitoring-hub',
  'queues-hub',
  'assist',
  'email-actions',
  'email-queries',
  'email-storage',
] as const;
export type Area = (typeof areas)[number];

export const outageKinds = ['down', 'slow', 'lost', '500', 'nonsense', 'off'] as const;
export type OutageKind = (typeof outageKinds)[number];

export const nonsense = '<html>{"Please hold the line';
const internalErrorCloseCode = 1011;

/** The request is carried out, but nothing of its answer arrives. */
function loseAnswer(response: ServerResponse): void {
  // Without an interim answer, browsers send the request again themselves. Its regular end they take for an answer.
  response.writeProcessing();
  response.writeHead = () => {
    const { socket } = response;
    if (socket instanceof TLSSocket) socket.destroy();
    else socket?.resetAndDestroy();
    return response;
  };
}

/** Which areas of the service fail just now, and how. Emits an area's name when that changes. */
export class Outages extends EventEmitter<Record<Area, []>> {
  private readonly current = new Map<Area, { kind: OutageKind; delaySeconds: number }>();

  constructor() {
    super();
    // Every request that is held back listens.
    this.setMaxListeners(0);
  }

  set(area: Area, kind: OutageKind, delaySeconds: number): void {
    this.current.set(area, { kind, delaySeconds });
    this.emit(area);
  }

  kindOf(area: Area): OutageKind {
    return this.current.get(area)?.kind ?? 'off';
  }

  describe(): string {
    const failing = areas.filter((area) => this.kindOf(area) !== 'off').map((area) => `${area} (${this.kindOf(area)})`);
    return failing.length === 0 ? 'Everything works.' : `Failing now: ${failing.join(', ')}.`;
  }

  /** Waits as long as a slow area does, or until its outage changes; then tells how it fails. */
  async endure(area: Area): Promise<OutageKind> {
    const outage = this.current.get(area);
    if (outage?.kind === 'slow') {
      const signal = AbortSignal.timeout(outage.delaySeconds * 1000);
      await once(this, area, { signal }).catch((error) => {
        if (!signal.aborted) throw error;
      });
    }
    return this.kindOf(area);
  }

  /** Makes an area's outages end the sockets that are open. */
  endSockets(area: Area, { clients }: WebSocketServer): void {
    this.on(area, () => {
      const kind = this.kindOf(area);
      for (const socket of clients) {
        if (kind === 'down') socket.terminate();
        if (kind === '500') socket.close(internalErrorCloseCode);
      }
    });
  }

  /** A request hook that makes an area's routes fail. */
  hookFor(area: Area) {
    return async (request: FastifyRequest, reply: FastifyReply) => {
      const kind = await this.endure(area);
      if (kind === 'lost') loseAnswer(reply.raw);
      if (kind === '500') throw new Refusal(500, 'The service has failed, as its controls asked.');
      if (kind === 'nonsense') return reply.type('application/json').send(nonsense);
      if (kind === 'down') {
        reply.hijack();
        request.socket.destroy();
      }
    };
  }
}
