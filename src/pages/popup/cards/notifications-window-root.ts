import {
  afterEveryRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DOCUMENT,
  ElementRef,
  inject,
  linkedSignal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { PopupTexts } from '../translations/popup-texts';
import { keyOf } from './card-stack';
import { NoticeCard } from './notice-card';
import { NotificationsWindowApi } from './notifications-window-api';

/** The stack of cards. It keeps the window as high as itself. */
@Component({
  selector: 'app-notifications-window-root',
  imports: [NoticeCard],
  templateUrl: './notifications-window-root.html',
  styleUrl: './notifications-window-root.css',
  host: {
    role: 'log',
    '[attr.aria-label]': 'texts.get("NOTIFICATIONS")',
    '[attr.data-direction]': 'api.environment()?.listDirection',
    // Not the window's, which has none while it is parked.
    '[style.width.px]': 'api.environment()?.configuration?.windowWidth',
    '(pointerover)': 'hovered.set(true)',
    '(pointerleave)': 'hovered.set(false)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotificationsWindowRoot {
  protected readonly api = inject(NotificationsWindowApi);
  protected readonly texts = inject(PopupTexts);
  protected readonly keyOf = keyOf;

  private readonly isEmpty = computed(() => this.api.shown().length === 0);
  /** Holds all cards, so that none slips from under the pointer. A window that hides may never see it leave. */
  protected readonly hovered = linkedSignal({ source: this.isEmpty, computation: () => false });

  constructor() {
    const stack = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const { fonts } = inject(DOCUMENT);
    // Measured after rendering, since a hidden window may get no frames and thus no word from a resize observer.
    const measure = () => this.api.resize(stack.offsetHeight);
    afterEveryRender({ read: measure });
    fromEvent(fonts, 'loadingdone').pipe(takeUntilDestroyed()).subscribe(measure);
    // Or the first card would stand without its text for a moment. Failing that, the card asks for the font again.
    fonts.load('1em "Noto Sans"').catch(() => {});
  }
}
