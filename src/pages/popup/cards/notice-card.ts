import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output } from '@angular/core';
import type { IconName } from '#kit/icons';
import { NotificationConstants } from '#shared/channels/notification-constants';
import type { AppNotification } from '#shared/channels/types';
import { StrellAvatar } from '../../kit/avatar';
import { StrellIcon } from '../../kit/icon';
import { StrellSettledClicks } from '../../kit/settled-clicks';
import { type PopupTextKey, PopupTexts } from '../translations/popup-texts';
import type { Card, CardKind } from './card';
import { isCall } from './card-stack';

const looks: Record<CardKind, { icon: IconName; heading: PopupTextKey }> = {
  call: { icon: 'call-incoming', heading: 'INCOMING_CALL' },
  chat: { icon: 'chat', heading: 'NEW_MESSAGE' },
  text: { icon: 'bell', heading: 'NEW_MESSAGE' },
  voicemail: { icon: 'voicemail', heading: 'NEW_VOICEMAIL' },
  queueCall: { icon: 'headset', heading: 'CONTACT_CENTER_CALL' },
  queueChat: { icon: 'chat', heading: 'CONTACT_CENTER_CHAT' },
  queueEmail: { icon: 'mail', heading: 'CONTACT_CENTER_EMAIL' },
};

const doubleClickMs = 500;
let lastChoiceAt = -doubleClickMs;

@Component({
  selector: 'app-notice-card',
  imports: [StrellAvatar, StrellIcon, StrellSettledClicks],
  templateUrl: './notice-card.html',
  styleUrl: './notice-card.css',
  host: { role: 'group', '[attr.aria-label]': 'heading()', '[attr.data-kind]': 'card().kind' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoticeCard {
  readonly card = input.required<Card>();
  /** In milliseconds, from the card's last change or the end of `held`. A ringing call stays. */
  readonly timeout = input.required<number>();
  readonly held = input.required<boolean>();
  /** Of the window, from which the cards stack up. */
  readonly edge = input.required<'top' | 'bottom'>();
  /** With the user's choice, if there was one. */
  readonly closed = output<AppNotification | undefined>();

  protected readonly texts = inject(PopupTexts);
  protected readonly bus = NotificationConstants;
  protected readonly isCall = computed(() => isCall(this.card()));
  protected readonly icon = computed(() => looks[this.card().kind].icon);
  protected readonly heading = computed(() => {
    const { kind, count } = this.card();
    return this.texts.get(kind === 'chat' && count > 1 ? 'NEW_MESSAGES' : looks[kind].heading, count);
  });

  constructor() {
    effect((onCleanup) => {
      if (this.isCall() || this.held()) return;
      const timer = setTimeout(() => this.closed.emit(undefined), this.timeout());
      onCleanup(() => clearTimeout(timer));
    });
  }

  /**
   * The second half of a double click lands on the card that has moved up, which may be another call. Clicks that no
   * card took yet, because it had just come, are no first half.
   */
  protected choose({ detail, timeStamp }: MouseEvent, action: AppNotification): void {
    if (detail > 1 && timeStamp - lastChoiceAt < doubleClickMs) return;
    lastChoiceAt = timeStamp;
    this.closed.emit(action);
  }
}
