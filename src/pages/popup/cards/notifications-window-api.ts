import { computed, Injectable, signal } from '@angular/core';
import { type Observable, Subject, startWith } from 'rxjs';
import { NotificationWindowMessageTypes } from '#shared/channels/names';
import type { AppNotification, NotificationsEnvironment, NotificationWindowMessage } from '#shared/channels/types';
import type { Card } from './card';
import { afterRecord, capacityOf, isCall, keyOf } from './card-stack';

const { Environment, Initialized, WindowStateUpdate } = NotificationWindowMessageTypes;

/** The cards' state, and all that passes between them and the page. */
@Injectable({ providedIn: 'root' })
export class NotificationsWindowApi {
  private readonly events = new Subject<NotificationWindowMessage>();
  private readonly cards = signal<Card[]>([]);
  private askedHeight = 0;

  /** For the main process. Begins with the announcement that makes it send the environment. */
  readonly windowEvent$: Observable<NotificationWindowMessage> = this.events.pipe(startWith({ type: Initialized }));

  readonly environment = signal<NotificationsEnvironment | undefined>(undefined);

  readonly shown = computed(() => {
    const environment = this.environment();
    if (!environment) return [];
    return this.cards().slice(0, capacityOf(environment.display.height - 2 * environment.configuration.yOffset));
  });

  readonly waitingCount = computed(() => this.cards().length - this.shown().length);

  serviceAction(message: NotificationWindowMessage): void {
    if (message.type === Environment) this.environment.set(message.payload as NotificationsEnvironment);
    else this.cards.update((cards) => afterRecord(cards, message));
  }

  /** @param action What the user chose, for the host window. */
  close(card: Card, action?: AppNotification): void {
    if (action) this.events.next(action);
    this.cards.update((cards) => cards.filter((other) => keyOf(other) !== keyOf(card)));
  }

  closeAllButCalls(): void {
    this.cards.update((cards) => cards.filter(isCall));
  }

  /** Asks for a window of that height; for none at 0. */
  resize(height: number): void {
    if (height === this.askedHeight) return;
    this.askedHeight = height;
    this.events.next({ type: WindowStateUpdate, payload: { show: height > 0, height } });
  }
}
