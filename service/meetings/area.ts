/*
 * Provides the meeting pages and the recordings as two sites with host names of their own, plus
 * the transcript routes for the main server. Signing in, by an authorized request or by a ticket,
 * sets a cookie, and the history page finds its account by that cookie.
 */
import type { FastifyInstance } from 'fastify';
import { localMeetingHost } from '#shared/service-api/local-service';
import { scopes } from '#shared/service-api/scopes';
import { authorize } from '../api/authorize';
import type { ServiceArea } from '../area';
import { Refusal } from '../http/refusal';
import { pageHeaders } from '../pages/page';
import { historyPage, noticePage } from './history-page';
import { meetingPage } from './meeting-page';
import { historyLoginPath } from './meetings';
import { addTranscriptRoutes } from './transcripts';

const historyPath = '/AccountManager/History.aspx';
const recordingsHost = 'recordings.cdn.orvane.localhost';

/** About three seconds of silence: frames of MPEG audio that hold nothing but their header. */
const silence = Buffer.concat(Array(115).fill(Buffer.concat([Buffer.from('fffb9064', 'hex')], 417)));

export const meetingsArea: ServiceArea = ({ state: { meetings, outages }, provider, port }) => {
  function addMeetingRoutes(app: FastifyInstance): void {
    // The outage hook sits on this route alone, so the other routes of the site keep answering
    // during a meetings outage.
    app.get<{ Params: { code: string } }>('/:code', { onRequest: outages.hookFor('meetings') }, ({ params }, reply) => {
      const meeting = meetings.withCode(params.code);
      const page = meeting ? meetingPage(meeting) : noticePage('Meeting not found', 'Check the link.');
      return reply
        .code(meeting ? 200 : 404)
        .headers(pageHeaders)
        .send(page);
    });
    app.post('/api/participants', async (request, reply) => {
      // A caller without the header joins as a guest and gets no cookie, so joining this way
      // doesn't open the history.
      if (!request.headers.authorization) return { name: 'Guest' };
      const account = await authorize(provider, request, reply, scopes.meetings);
      reply.header('Set-Cookie', meetings.signIn(account));
      return { name: account.contact.displayName };
    });

    app.get<{ Querystring: { ticket?: string } }>(historyLoginPath, ({ query }, reply) => {
      const account = meetings.redeem(query.ticket ?? '');
      if (account) reply.header('Set-Cookie', meetings.signIn(account));
      // Redirects whether or not the ticket was good: without a session the history page itself
      // answers with the signed-out notice. It also takes the ticket out of the address shown.
      return reply.redirect(historyPath);
    });
    app.get(historyPath, ({ headers }, reply) => {
      // Finds `aat` at the start or after a separator: `x=1; aat=abc` gives `abc`, while
      // `baat=abc` doesn't match.
      const account = meetings.sessions.get(/(?:^|; )aat=([^;]+)/.exec(headers.cookie ?? '')?.[1] ?? '');
      const page = account
        ? historyPage(account.contact.displayName, meetings.past, `http://${recordingsHost}:${port}`)
        : noticePage('You are signed out', 'Open the meeting history from the application again.');
      // `no-store` keeps the browser from showing a stored history after the session has changed.
      return reply
        .code(account ? 200 : 401)
        .headers({ ...pageHeaders, 'Cache-Control': 'no-store' })
        .send(page);
    });
  }

  function addRecordingRoutes(app: FastifyInstance): void {
    app.get<{ Params: { file: string } }>('/:file', ({ params }, reply) => {
      // Only names listed with a past meeting exist. Whichever is asked for, the same silent audio
      // is sent.
      if (!meetings.past.some(({ recording }) => recording === params.file))
        throw new Refusal(404, 'No such recording.');
      return reply.type('audio/mpeg').header('Content-Disposition', 'attachment').send(silence);
    });
  }

  // Each site runs on a server of its own, so `/:code` and `/:file` don't clash. The recordings
  // site isn't `secure`, which is why links to it need http and the port.
  return {
    addRoutes: (app) => addTranscriptRoutes(app, provider),
    sites: [
      { hosts: [localMeetingHost], secure: true, addRoutes: addMeetingRoutes },
      { hosts: [recordingsHost], addRoutes: addRecordingRoutes },
    ],
  };
};
