/*
 * Builds the client host and wires each service it offers to clients to the host's own gateways
 * and services. The wiring is mostly thin: streams are handed on as they are, and tokens, feature
 * sets and sounds are fetched when a client asks.
 */
import { DOCUMENT, inject } from '@angular/core';
import { firstValueFrom, map } from 'rxjs';
import { LoggerService } from '#shared/logging/logger-service';
import { ClientFrames } from '../../plugins/sdk-host/client-frames';
import { ClientHost } from '../../plugins/sdk-host/client-host';
import type { ClientServices } from '../../plugins/sdk-host/client-services';
import { FeatureFlagsService } from '../feature-flags/feature-flags-service';
import { featureAt } from '../feature-flags/feature-tree';
import { CoreGateway } from '../gateways/core-gateway';
import { ToastNotificationService } from '../notifications/toast-notification-service';
import { SoundService } from '../sound/sound-service';
import { PlatformHostContextBus } from './platform-host-context-bus';
import { PlatformHostToastAdapter } from './platform-host-toast-adapter';

/**
 * Must be called in an injection context. Every inject call happens during this function, because
 * the callbacks below run later, when that context is gone.
 */
export function createClientHost(): ClientHost {
  const core = inject(CoreGateway);
  const logger = inject(LoggerService);
  const featureFlags = inject(FeatureFlagsService);
  const sounds = inject(SoundService);
  const window = inject(DOCUMENT).defaultView;

  const services: ClientServices = {
    authentication: {
      // Takes the first token emitted. The promise rejects if the stream fails or completes
      // without one.
      getToken: async () => (await firstValueFrom(core.t1AuthorizedHttpClient.authorizator.tryGetToken())).accessToken,
      loggedIn$: core.loggedIn$,
    },
    logging: logger,
    i18n: { language$: core.language$ },
    toast: new PlatformHostToastAdapter(inject(ToastNotificationService)),
    featureFlags: { getSetFor: (group) => featureFlags.getFeatures().pipe(map((tree) => featureAt(tree, group))) },
    notification: { playSound: (name = 'New message.wav') => sounds.play(name) },
    context: new PlatformHostContextBus(),
  };
  const clientHost = new ClientHost({
    source: {
      // defaultView is null for a document without a window; the host then simply hears no
      // messages.
      addEventListener: (type, handler) => window?.addEventListener(type, handler),
      removeEventListener: (type, handler) => window?.removeEventListener(type, handler),
    },
    services,
    frames: inject(ClientFrames),
  });
  logger.info('Client Host created!');
  return clientHost;
}
