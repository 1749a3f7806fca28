import { MetricNames } from '#shared/logging/metric-names';
import { app } from '#shell';
import { loggableArguments } from '../../links/loggable-arguments';
import { ProtocolService } from '../../links/protocol-service';
import { listenEvent } from '../../subscriptions/shell-events';
import type { ServiceContext } from '../service-context';

/** The system hands links over as events. One that came before the start has waited in the startup options. */
export class MacOsProtocolService extends ProtocolService {
  constructor({ startupOptions: { customLink }, mainWindowService, configurationService, logger }: ServiceContext) {
    super(customLink ? [customLink] : [], mainWindowService, configurationService, logger);
  }

  protected startHandlingProtocolEvents(): void {
    listenEvent(app, 'open-url', (event, url) => {
      event.preventDefault();
      this.logger.info(MetricNames.protocolHandling, { url: loggableArguments([url]) });
      this.handle([url]);
    });
  }
}
