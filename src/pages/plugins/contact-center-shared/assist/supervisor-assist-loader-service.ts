import { Injectable, inject } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import { fromEvent, Observable, Subscription, switchMap, take, timeout } from 'rxjs';
import { AssistMessages } from '#shared/contact-center/supervisor-assist';
import { CORE_API, type EmbeddedContentHandle } from '../../registry/plugin-context';
import { PermissionService } from '../permission-service';

const patience = 15_000;

interface Content {
  /** The latest of each name. A page gets them all whenever it says that it is ready. */
  messages: Map<string, unknown>;
  /** The page in the view has said so from the assist page's own origin, and has not navigated since. */
  isReady: boolean;
  life?: Subscription;
  placement?: Subscription;
}

/** Lays the assist page over its slot. Messages carry a token, so only that page's exact origin gets them. */
@Injectable({ providedIn: 'root' })
export class SupervisorAssistLoaderService {
  private readonly views = inject(CORE_API).embeddedContentService;
  private readonly grants$ = inject(PermissionService).grants$;
  private readonly transloco = inject(TranslocoService);
  private readonly contents = new Map<string, Content>();

  /** Fails when no answer comes. Creating a content again replaces its page. */
  create(contentId: string, callId: string): Observable<{ created: boolean }> {
    return this.grants$.pipe(
      take(1),
      switchMap(({ assistUrl }) => this.load(contentId, assistUrl, callId)),
      take(1),
      timeout(patience),
    );
  }

  showContent(contentId: string, slot: Element, container: Element): void {
    const content = this.contentOf(contentId);
    const { activeElement } = document;
    this.views.show(contentId, slot, container);
    // The supervisor is still at work in the list.
    if (activeElement instanceof HTMLElement) activeElement.focus();
    // A wider window moves the panel without changing its size.
    content.placement ??= fromEvent(window, 'resize').subscribe(() =>
      this.views.resize(contentId, slot.getBoundingClientRect()),
    );
  }

  hideContent(contentId: string): void {
    this.views.hide(contentId);
  }

  detachContent(contentId: string): void {
    const content = this.contents.get(contentId);
    content?.placement?.unsubscribe();
    content?.life?.unsubscribe();
    this.contents.delete(contentId);
  }

  send(contentId: string, name: string, payload: unknown): void {
    const content = this.contentOf(contentId);
    content.messages.set(name, payload);
    if (content.isReady) this.views.send(contentId, name, payload);
  }

  private contentOf(contentId: string): Content {
    const content = this.contents.get(contentId) ?? { messages: new Map(), isReady: false };
    this.contents.set(contentId, content);
    return content;
  }

  private load(contentId: string, assistUrl: string, callId: string): Observable<{ created: boolean }> {
    const url = new URL(assistUrl);
    url.searchParams.set('callId', callId);
    const label = this.transloco.translate('CONTACTCENTER_NEW.MONITORING.QUEUE_INTERACTIONS.AI_ASSIST.TITLE');
    const options = this.views
      .createOptionsBuilder({ url: url.href, label, selector: 'supervisor-assist' })
      .withId(contentId)
      .withRestrictedNavigation([assistUrl]);

    return new Observable((answer) => {
      const content = this.contentOf(contentId);
      content.life?.unsubscribe();
      const life = new Subscription(() => {
        content.isReady = false;
        this.views.destroy(contentId);
      });
      content.life = life;

      const greet = (handle: EmbeddedContentHandle) => {
        if (!handle.created) return answer.next(handle);
        life.add(
          handle.willNavigate$.subscribe(() => {
            content.isReady = false;
          }),
        );
        life.add(
          handle.message$.subscribe(({ type, origin }) => {
            if (type !== AssistMessages.Ready) return;
            content.isReady = origin === url.origin;
            for (const [name, payload] of content.messages) this.send(contentId, name, payload);
            answer.next({ created: content.isReady });
          }),
        );
        this.views.send(contentId, AssistMessages.Hello);
      };
      life.add(this.views.attachContent(options).subscribe(greet));
    });
  }
}
