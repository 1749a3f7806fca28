import { Injectable, inject } from '@angular/core';
import { pluginPaths } from '../registry/paths';
import { CORE_API, injectConfiguration } from '../registry/plugin-context';

/** The service's web portal inside the main window, if the deployment names one. */
@Injectable({ providedIn: 'root' })
export class PortalApi {
  private readonly coreApi = inject(CORE_API);
  readonly url = injectConfiguration('core').core.portalUrl;

  start(): void {
    if (!this.url) return;
    this.coreApi.mainNavigationService.addDefaultTab(
      { iconSource: 'apps', tooltipTextLocalizationKey: 'PLUGINS.PORTAL.TITLE', navigationRoute: pluginPaths.portal },
      60,
    );
  }
}
