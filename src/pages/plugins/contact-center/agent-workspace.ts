import { afterNextRender, DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import { pluginPaths } from '../registry/paths';
import { CORE_API } from '../registry/plugin-context';

interface Borrower {
  container: HTMLElement;
  putInPath(route: string): void;
}

/** The element that the agent application draws in. It stays in the page: the area's screen only borrows it. */
@Injectable({ providedIn: 'root' })
export class AgentWorkspace {
  private readonly coreApi = inject(CORE_API);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly waitingRoom = Object.assign(this.document.createElement('div'), { hidden: true });
  private borrower?: Borrower;
  private route?: string;
  /** How far its parts are scrolled, which they forget when it is moved. */
  private readonly positions = new WeakMap<EventTarget, ScrollToOptions>();

  /** The address of the view at which a supervisor left the area. Its tab leads back there. */
  supervisorView?: string;
  readonly element = this.document.createElement('div');
  /** For the error bar and the call bar, which the frame shows in every area. */
  readonly barsElement = this.document.createElement('div');

  constructor() {
    // The agent application knows best where the focus goes when a control leaves.
    for (const element of [this.element, this.barsElement]) element.setAttribute('data-minds-focus', '');
    const notePosition = ({ target }: Event) => {
      if (target instanceof Element) this.positions.set(target, { left: target.scrollLeft, top: target.scrollTop });
    };
    this.element.addEventListener('scroll', notePosition, true);
  }

  get isShown(): boolean {
    return this.borrower !== undefined;
  }

  /** @returns The function that gives it back. */
  lend(borrower: Borrower): () => void {
    this.borrower = borrower;
    this.place();
    for (const part of this.element.querySelectorAll('*')) {
      const position = this.positions.get(part);
      if (position) part.scrollTo(position);
    }
    // Who came by keyboard goes on from the area's tab.
    if (!this.document.activeElement?.matches(':focus-visible')) this.focusWork();
    return () => {
      if (this.borrower !== borrower) return;
      this.borrower = undefined;
      this.place();
    };
  }

  place(): void {
    const parent = this.borrower?.container ?? this.document.body.appendChild(this.waitingRoom);
    if (this.element.parentNode !== parent) parent.append(this.element);
  }

  /** Never changes the area. */
  noteRoute(route: string | undefined): void {
    this.route = route;
    this.updatePath();
  }

  updatePath(): void {
    if (this.route) this.borrower?.putInPath(this.route);
  }

  async open(): Promise<void> {
    this.supervisorView = undefined;
    if (!this.isShown) await this.coreApi.locationService.navigateToPluginUrl(pluginPaths.contactCenter);
    this.focusWork();
  }

  /** The view may say where that is. */
  private focusWork(): void {
    const focus = () => this.element.querySelector<HTMLElement>('[data-takes-focus]')?.focus();
    afterNextRender(focus, { injector: this.injector });
  }
}
