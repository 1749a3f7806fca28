/*
 * Turns one WebSocket to the service into an observable of its events. The access token goes out
 * as the first message, and unsubscribing closes the socket.
 */
import { Observable } from 'rxjs';
import { type EventsGreeting, eventsPath, type ServiceEvent } from '#shared/service-api/events';

/**
 * Replacing only the leading "http" serves both schemes: http becomes ws, and https becomes wss.
 */
export const eventSocketUrl = (apiUrl: string) => new URL(eventsPath, apiUrl).href.replace(/^http/, 'ws');

export class SocketClosedError extends Error {
  constructor(readonly code: number) {
    super(`The event socket closed with code ${code}`);
  }
}

/**
 * Malformed JSON, null or a type that is not a string gives undefined, and the message is skipped
 * without ending the connection.
 */
function parseEvent(data: unknown): ServiceEvent | undefined {
  try {
    const event = JSON.parse(String(data));
    return typeof event?.type === 'string' ? event : undefined;
  } catch {
    return undefined;
  }
}

/** The events of one connection. Every end of it, also an orderly one, is a failure. */
export function openEventSocket(apiUrl: string, accessToken: string): Observable<ServiceEvent> {
  return new Observable((subscriber) => {
    const socket = new WebSocket(eventSocketUrl(apiUrl));
    const greeting: EventsGreeting = { type: 'authenticate', accessToken };
    socket.onopen = () => socket.send(JSON.stringify(greeting));
    socket.onmessage = ({ data }) => {
      const event = parseEvent(data);
      if (event) subscriber.next(event);
    };
    // The code travels with the error, so that the subscriber can tell a refused token from other
    // ends.
    socket.onclose = ({ code }) => subscriber.error(new SocketClosedError(code));
    return () => socket.close();
  });
}
