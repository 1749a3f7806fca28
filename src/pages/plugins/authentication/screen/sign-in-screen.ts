/*
 * Runs the sign-in page, from which the user starts or cancels a sign-in and reads at most one
 * notice on how things stand. The notice is computed from two signals kept elsewhere, the
 * provider's availability in ProviderWatch and the last failure in AuthenticationPluginApi, and
 * the busy state follows the step of SignInFlow. As the flow is provided in root, an attempt and
 * its step don't belong to one instance of the screen.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import type { IconName } from '#kit/icons';
import { StrellIcon } from '#pages/kit/icon';
import { StrellLogo } from '#pages/kit/logo';
import { StrellSpinner } from '#pages/kit/spinner';
import { pluginPaths } from '../../registry/paths';
import { CORE_API, injectConfiguration } from '../../registry/plugin-context';
import { LanguageSelect } from '../../shared-components/language-select';
import { AuthenticationPluginApi } from '../authentication-plugin-api';
import { type Availability, ProviderWatch } from '../provider-watch';
import type { FailureReason } from '../sign-in-failure';
import { SignInFlow } from '../sign-in-flow';
import { SignInArtwork } from './sign-in-artwork';

interface Notice {
  /** The group of its texts. */
  key: string;
  tone: 'neutral' | 'success' | 'warning' | 'dangerous';
  icon: IconName;
}

/**
 * The key type makes the compiler ask for an entry here as soon as Availability or FailureReason
 * gains a member.
 */
const notices: Record<Exclude<Availability, 'available'> | FailureReason, Notice> = {
  slow: { key: 'SLOW', tone: 'neutral', icon: 'clock' },
  down: { key: 'DOWN', tone: 'warning', icon: 'offline' },
  back: { key: 'BACK', tone: 'success', icon: 'success' },
  unavailable: { key: 'INTERRUPTED', tone: 'dangerous', icon: 'error' },
  denied: { key: 'DENIED', tone: 'dangerous', icon: 'error' },
  rejected: { key: 'REJECTED', tone: 'dangerous', icon: 'error' },
  clock: { key: 'CLOCK', tone: 'dangerous', icon: 'clock' },
  expired: { key: 'EXPIRED', tone: 'warning', icon: 'warning' },
};

@Component({
  selector: 'app-sign-in-screen',
  imports: [RouterLink, TranslocoPipe, StrellIcon, StrellLogo, StrellSpinner, SignInArtwork, LanguageSelect],
  templateUrl: './sign-in-screen.html',
  styleUrl: './sign-in-screen.css',
  host: { 'data-fits-window': '' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignInScreen {
  private readonly authentication = inject(AuthenticationPluginApi);
  private readonly providerWatch = inject(ProviderWatch);
  private readonly signInButton = viewChild.required<ElementRef<HTMLElement>>('signIn');

  protected readonly joinMeetingLink = ['/authentication', pluginPaths.joinMeeting];
  protected readonly flow = inject(SignInFlow);
  protected readonly product = injectConfiguration('authentication').core.productInformation;
  protected readonly version = inject(CORE_API).appInformation.version;
  /**
   * "finishing" counts as busy too, and a successful sign-in stays in that step until logout, so
   * the screen doesn't turn idle just before it is left.
   */
  protected readonly isBusy = computed(() => this.flow.step() !== 'idle');

  /** How the provider is doing now says more than that it once didn't answer. */
  protected readonly notice = computed(() => {
    // With "down" and "denied" the notice is DOWN; with "back" and "denied" it is DENIED; with
    // "back" and "unavailable" it is BACK. With "available" and no failure there is none.
    const availability = this.providerWatch.availability();
    const failure = this.authentication.failure();
    if (availability === 'available') return failure && notices[failure];
    return notices[availability === 'back' && failure && failure !== 'unavailable' ? failure : availability];
  });

  /**
   * The required view child can't be read before the view exists, so the focus has to wait for the
   * first render.
   */
  constructor() {
    afterNextRender(() => {
      this.signInButton().nativeElement.focus({ preventScroll: true });
      this.providerWatch.check();
    });
  }

  protected cancel(): void {
    this.flow.cancel();
    this.signInButton().nativeElement.focus();
  }
}
