import { Injectable, inject } from '@angular/core';
import type { HubConnection } from '@microsoft/signalr';
import {
  BehaviorSubject,
  catchError,
  defer,
  distinctUntilChanged,
  EMPTY,
  finalize,
  map,
  Observable,
  of,
  retry,
  shareReplay,
  switchMap,
  tap,
  throwError,
  timer,
} from 'rxjs';
import { parse } from 'valibot';
import {
  type QueueStream,
  queueStreams,
  queuesHubPath,
  type StreamArguments,
  type StreamItem,
} from '#shared/contact-center/queue-monitoring';
import { growingPause } from '#shared/values/growing-pause';
import { CcLogger } from '../host-services';
import { type SessionInfo, SwitchSessionService } from '../switch-session-service';
import { HubConnectionFactory } from './hub-connection-factory';

const longestPauseMs = 10_000;

/** The live data of queue monitoring. It is connected while somebody follows a stream. */
@Injectable({ providedIn: 'root' })
export class QueuesHub {
  private readonly factory = inject(HubConnectionFactory);
  private readonly logger = inject(CcLogger);
  /** The connection and the streams that have failed, until they give a value again. */
  private readonly failing = new BehaviorSubject(0);

  private readonly connection$ = inject(SwitchSessionService).sessionInfo$.pipe(
    distinctUntilChanged((before, now) => before?.sessionId === now?.sessionId),
    switchMap((session) => (session ? this.persist('connection', this.connect(session)) : of(undefined))),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  readonly isConnectionError$ = this.failing.pipe(
    map((count) => count > 0),
    distinctUntilChanged(),
  );

  /** Begins anew after each reconnect. Fails when the hub refuses it or sends something else. */
  stream<Name extends QueueStream>(name: Name, ...args: StreamArguments<Name>): Observable<StreamItem<Name>> {
    return this.connection$.pipe(
      switchMap((connection) => (connection ? this.open(connection, name, args) : EMPTY)),
      map((item) => parse(queueStreams[name].item, item) as StreamItem<Name>),
    );
  }

  /** Never fails: a failure counts as a connection error, and is tried again. */
  follow<Name extends QueueStream>(name: Name, ...args: StreamArguments<Name>): Observable<StreamItem<Name>> {
    return this.persist(name, this.stream(name, ...args));
  }

  private open(connection: HubConnection, name: string, args: unknown[]): Observable<unknown> {
    return new Observable((subscriber) => {
      const stream = connection.stream(name, ...args).subscribe(subscriber);
      // Cancelling is a message, which a closed connection refuses to send.
      return () => void (connection.state === 'Connected' && stream.dispose());
    }).pipe(
      // A cut fails every stream just before it is told itself: by then, nobody listens to this one.
      catchError((error) => timer(0).pipe(switchMap(() => throwError(() => error)))),
    );
  }

  /** Gives the connection once it stands, and nothing in its place before it fails. */
  private connect({ monitoringHubUrl, sessionId }: SessionInfo): Observable<HubConnection | undefined> {
    return new Observable((subscriber) => {
      const log = (line: string) => this.logger.debug(`[QueuesHub] ${line}`);
      const connection = this.factory.create({ url: monitoringHubUrl + queuesHubPath, sessionId, log });
      const fail = (error: unknown = new Error('The hub closed the connection.')) => {
        subscriber.next(undefined);
        subscriber.error(error);
      };
      connection.onclose(fail);
      connection.start().then(() => subscriber.next(connection), fail);
      return () => void connection.stop();
    });
  }

  private persist<Value>(what: string, source: Observable<Value>): Observable<Value> {
    return defer(() => {
      let attempts = 0;
      const recover = () => {
        if (attempts > 0) this.failing.next(this.failing.value - 1);
        attempts = 0;
      };
      return source.pipe(
        tap((value) => value !== undefined && recover()),
        retry({
          delay: (error: Error) => {
            this.logger.error(`[QueuesHub] Failed to follow ${what}`, { message: error.message });
            if (++attempts === 1) this.failing.next(this.failing.value + 1);
            return timer(growingPause(attempts, longestPauseMs));
          },
        }),
        finalize(recover),
      );
    });
  }
}
