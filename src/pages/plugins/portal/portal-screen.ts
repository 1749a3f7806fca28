/*
 * Embeds the portal's page and shows it at a placeholder element. `open` attaches the content and
 * follows it in two ways: `portalStates` turns its events into `state`, and a second subscription
 * answers messages and explains links that lead outside. All of this hangs on one `visit`
 * subscription, so a failure or the end of the screen removes the content together with its
 * listeners.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslocoPipe, TranslocoService } from '@jsverse/transloco';
import { Subscription } from 'rxjs';
import { StrellSpinner } from '#pages/kit/spinner';
import { beginsWithAddress } from '#shared/addresses/begins-with-address';
import { PortalMessages } from '#shared/service-api/portal';
import { newGuid } from '#shared/values/new-guid';
import { AuthenticationPluginApi } from '../authentication/authentication-plugin-api';
import type { EmbeddedContentMessage } from '../registry/plugin-context';
import { CORE_API } from '../registry/plugin-context';
import { EmptyState } from '../screens/empty-state';
import { PortalApi } from './portal-api';
import { isFailure, type PortalState, portalStates } from './portal-state';

@Component({
  selector: 'app-portal-screen',
  imports: [EmptyState, StrellSpinner, TranslocoPipe],
  templateUrl: './portal-screen.html',
  styleUrls: ['../screens/screen.css', './portal-screen.css'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortalScreen {
  private readonly coreApi = inject(CORE_API);
  private readonly contents = this.coreApi.embeddedContentService;
  private readonly transloco = inject(TranslocoService);
  private readonly url = inject(PortalApi).url;
  private readonly authentication = toSignal(inject(AuthenticationPluginApi).state$);
  private readonly placeholder = viewChild.required<ElementRef<HTMLElement>>('placeholder');
  private readonly tryAgain = viewChild<ElementRef<HTMLElement>>('tryAgain');
  private visit?: Subscription;

  protected readonly state = signal<PortalState>('loading');
  protected readonly hasFailed = computed(() => isFailure(this.state()));
  protected readonly isShown = signal(false);
  /** What the portal wants to have said beside the title. */
  protected readonly note = signal('');

  constructor() {
    // Waits for the first render, because `show` reads the required `placeholder`, which throws
    // while the view does not exist.
    afterNextRender(() => this.open());
    inject(DestroyRef).onDestroy(() => this.visit?.unsubscribe());
    // Runs again when the button appears, as `tryAgain` is a signal. With the focus on the body,
    // `closest` finds no app-root and the button takes the focus.
    effect(() => {
      const button = this.tryAgain()?.nativeElement;
      // Whoever was in the portal goes on here; whoever is elsewhere in the window stays there.
      if (!document.activeElement?.closest('app-root')) button?.focus();
    });
  }

  /**
   * Expects that no visit is running, since it replaces `visit` without closing the old one. After
   * a failure that holds, and `portalStates` begins by setting the state back to "loading".
   */
  protected open(): void {
    const { url, contents } = this;
    if (!url) {
      this.state.set('FAILED');
      return;
    }
    // A new id for each visit, so that closing one visit destroys its own content and not that of
    // a later one.
    const id = newGuid();
    const builder = contents
      .createOptionsBuilder({ url, label: this.transloco.translate('PLUGINS.PORTAL.TITLE'), selector: 'portal' })
      .withId(id)
      .withRestrictedNavigation([url])
      .withPartition('portal', true)
      .withAllowPopups()
      .withGracefulClose();
    // The same list decides here which messages are heard and in `portalStates` which of them end
    // the visit.
    const { messagesAllowedOrigins } = builder.build();
    const outcomes$ = contents.attachContent(builder);

    // Runs however the visit ends, and resets what the page has left on the screen, so that a new
    // try starts without the old note.
    const visit = new Subscription(() => {
      contents.destroy(id);
      this.isShown.set(false);
      this.note.set('');
    });
    this.visit = visit;
    visit.add(
      portalStates(outcomes$, url, messagesAllowedOrigins).subscribe((state) => {
        this.state.set(state);
        if (isFailure(state)) visit.unsubscribe();
        else if (state === 'ready') this.show(id);
      }),
    );
    visit.add(
      outcomes$.subscribe((handle) => {
        // Nothing to listen to; `portalStates` reports this handle as "FAILED".
        if (!handle.created) return;
        // Both listeners are in place before `Hello` is sent, so that a prompt reply is not
        // missed.
        visit.add(
          handle.message$.subscribe(
            (message) => messagesAllowedOrigins.includes(message.origin) && this.hear(id, message),
          ),
        );
        visit.add(
          handle.willNavigate$.subscribe((address) => beginsWithAddress(address, url) || this.explainLeaving()),
        );
        // What the page said while it loaded came before this subscription.
        contents.send(id, PortalMessages.Hello);
      }),
    );
  }

  /**
   * A page that loads anew within the portal reports `ready` again. `isShown` is still true then,
   * so the content is put in place once per visit.
   */
  private show(id: string): void {
    if (!this.isShown()) this.contents.show(id, this.placeholder().nativeElement);
    this.isShown.set(true);
  }

  /**
   * Expects a message whose origin has been checked. The name is undefined while nobody is signed
   * in, and a note is cut to 200 characters, as the page decides its length. Other types are
   * ignored.
   */
  private hear(id: string, { type, body }: EmbeddedContentMessage): void {
    if (type === PortalMessages.Ready) this.contents.send(id, PortalMessages.User, this.authentication()?.claims?.name);
    else if (type === PortalMessages.Note && typeof body === 'string') this.note.set(body.slice(0, 200));
  }

  private explainLeaving(): void {
    const content = this.transloco.translate('PLUGINS.PORTAL.OUTSIDE');
    this.coreApi.toastNotificationService.add({ id: 'portal-outside', type: 'default', content });
  }
}
