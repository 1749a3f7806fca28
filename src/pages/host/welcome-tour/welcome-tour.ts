/*
 * Shows the tour as a row of plates that slides sideways by changing its left margin. The plates'
 * `visible` flags decide which arrows show, and the spare width limits how far the row moves.
 * Closing goes through the service, which stores and announces it.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { TranslocoPipe } from '@jsverse/transloco';
import { StrellIcon } from '../../kit/icon';
import { StrellLogo } from '../../kit/logo';
import { StrellSpinner } from '../../kit/spinner';
import { CallsPanel } from '../../plugins/voice/calls-panel';
import { FullyVisibleDirective } from './fully-visible';
import type { TourStep } from './tour-steps';
import { WelcomeTourService } from './welcome-tour-service';

const stepWidth = 288;
const sideRoom = 24;

@Component({
  selector: 'app-tour',
  imports: [CallsPanel, FullyVisibleDirective, StrellIcon, StrellLogo, StrellSpinner, TranslocoPipe],
  templateUrl: './welcome-tour.html',
  styleUrl: './welcome-tour.css',
  host: { 'data-fits-window': '', '(window:resize)': 'onResize()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WelcomeTourComponent {
  private readonly tour = inject(WelcomeTourService);
  private readonly nextButton = viewChild<ElementRef<HTMLElement>>('next');

  protected readonly productName = this.tour.productName;
  protected readonly showFooterLogo = this.tour.showFooterLogo;
  /**
   * Read once and kept: the getter makes new steps each time, and `visible` and `indexOf` depend
   * on these very objects.
   */
  protected readonly carouselContent = this.tour.tourSteps;
  /**
   * Six plates of 288 make 1728 pixels.
   */
  protected readonly carouselWidth = this.carouselContent.length * stepWidth;
  protected readonly currentMarginLeft = signal(0);
  protected readonly isLoading = signal(false);

  constructor() {
    // The button exists only after the first render.
    afterNextRender(() => this.nextButton()?.nativeElement.focus());
  }

  protected get isLeftArrowVisible(): boolean {
    return !this.carouselContent.at(0)?.visible;
  }

  protected get isRightArrowVisible(): boolean {
    return !this.carouselContent.at(-1)?.visible;
  }

  protected get carouselDoesNotFit(): boolean {
    return this.spareWidth < 0;
  }

  /**
   * Negative when the row is wider than the window: 1280 - 1728 = -448. That is then also the
   * leftmost margin.
   */
  private get spareWidth(): number {
    return innerWidth - this.carouselWidth;
  }

  protected brandedUrl(imageName: string): string {
    return `assets/images/welcome-tour/${imageName}`;
  }

  protected visibilityChanged(step: TourStep, visible: boolean): void {
    step.visible = visible;
  }

  /**
   * Stops at 0, where the first plate is at the start: -448, -160, 0.
   */
  protected moveCarouselLeft(): void {
    this.currentMarginLeft.update((margin) => Math.min(0, margin + stepWidth));
  }

  /**
   * Stops where the row's end meets the window's: in a window of 1280, the margin goes 0, -288,
   * -448.
   */
  protected moveCarouselRight(): void {
    this.currentMarginLeft.update((margin) => Math.max(this.spareWidth, margin - stepWidth));
  }

  /** The keyboard reaches a link in a plate that is out of view. */
  protected reveal(step: TourStep): void {
    if (step.visible) return;
    // The sixth plate would need -1440, but a window of 1280 limits that to -448.
    this.currentMarginLeft.set(Math.max(this.spareWidth, -stepWidth * this.carouselContent.indexOf(step)));
  }

  protected onResize(): void {
    // A row that does not fit returns to its start. In a window of 1800, 72 are spare, so the
    // margin is (72 - 24) / 2 = 24.
    if (this.carouselDoesNotFit) this.currentMarginLeft.set(0);
    else if (this.spareWidth > sideRoom) this.currentMarginLeft.set((this.spareWidth - sideRoom) / 2);
  }

  protected closeTour(): void {
    // Comes first, because listeners to the tour's end run within the next call.
    this.isLoading.set(true);
    this.tour.closeTour();
  }
}
