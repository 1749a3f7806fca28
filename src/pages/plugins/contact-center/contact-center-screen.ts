/*
 * Borrows the workspace's element for its own container while it is on show, and offers a new
 * sign-in when a session is over. The workspace hands it the application's route, which it writes
 * into the address without navigating. It does so again after each completed navigation, since the
 * router has then set an address of its own.
 */
import { Location } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  effect,
  inject,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import { filter } from 'rxjs';
import { endText, offerFocus } from '#kit/offer-focus';
import { StrellSpinner } from '#pages/kit/spinner';
import { EmptyState } from '../screens/empty-state';
import { AgentWorkspace } from './agent-workspace';
import { ContactCenterApi, endTexts } from './contact-center-api';

@Component({
  selector: 'app-contact-center-screen',
  imports: [EmptyState, StrellSpinner, TranslocoPipe],
  templateUrl: './contact-center-screen.html',
  styleUrl: './contact-center-screen.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactCenterScreen {
  protected readonly contactCenter = inject(ContactCenterApi);
  private readonly workspace = inject(AgentWorkspace);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly area = inject(ActivatedRoute).parent;
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly again = viewChild<ElementRef<HTMLElement>>('again');

  protected readonly end = computed(() => {
    const phase = this.contactCenter.phase();
    return phase === 'failed' || phase === 'expired' || phase === 'left' ? endTexts[phase] : undefined;
  });

  constructor() {
    // An effect, because the container does not exist yet in the constructor. The cleanup gives
    // the element back when the screen goes, and `updatePath` catches up with a route that was
    // noted meanwhile.
    effect((onCleanup) => {
      const container = this.container().nativeElement;
      onCleanup(this.workspace.lend({ container, putInPath: (route) => this.putInPath(route) }));
      this.workspace.updatePath();
    });
    // Waits for the rendering, as the button is in the page only after that.
    afterRenderEffect(() => {
      const button = this.again()?.nativeElement;
      if (!button) return;
      const focused = document.activeElement;
      // A field of the agent application, which is just going, would keep it.
      if (focused instanceof HTMLElement && this.container().nativeElement.contains(focused)) focused.blur();
      endText();
      // After the blur the focus is on the body. If it is anywhere else, say in the navigation,
      // the user is busy there and keeps it.
      if (document.activeElement === document.body) offerFocus(button);
    });
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.workspace.updatePath());
  }

  /** Past the router: a navigation of its own would cancel one that the user has just begun. */
  private putInPath(route: string): void {
    const address = this.router.createUrlTree([route], { relativeTo: this.area });
    // Passes the present state on, because the router keeps its own data in the history entry.
    this.location.replaceState(this.router.serializeUrl(address), '', this.location.getState());
  }
}
