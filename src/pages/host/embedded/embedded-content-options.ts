import { newGuid } from '#shared/values/new-guid';

export interface EmbeddedContentSource {
  /** Absolute. */
  url: string;
  /** Names the content in logs and metrics, and for assistive technology. */
  label: string;
  /** Names the element for tests. */
  selector: string;
}

export interface EmbeddedContentOptions extends EmbeddedContentSource {
  id: string;
  additionalStyles: Record<string, string>;
  allowedUrls: string[];
  customHeaders: Record<string, string>;
  disableWebSecurity: boolean;
  partitionName: string;
  shouldClearCookiesOnLogout: boolean;
  /** Only carried, for the plugin. */
  handlingSuccessfulLoad: boolean;
  allowPopups: boolean;
  allowInsecureNavigation: boolean;
  gracefulClose: boolean;
  /** Only carried: the plugin compares each message's `origin` with these. */
  messagesAllowedOrigins: string[];
}

export class EmbeddedContentOptionsBuilder {
  private chosen: Partial<EmbeddedContentOptions> = {};
  private originPatterns: string[] = [];

  constructor(private readonly source: EmbeddedContentSource) {}

  withId(id: string): this {
    return this.with({ id });
  }

  /** The main process switches web security on again. */
  withDisabledWebSecurity(): this {
    return this.with({ disableWebSecurity: true });
  }

  withAdditionalStyles(additionalStyles: Record<string, string>): this {
    return this.with({ additionalStyles });
  }

  /** An address that begins with none of these opens outside the application. */
  withRestrictedNavigation(allowedUrls: string[]): this {
    return this.with({ allowedUrls });
  }

  /** For the first load. */
  withCustomHeaders(customHeaders: Record<string, string>): this {
    return this.with({ customHeaders });
  }

  withPartition(name: string, clearCookiesOnLogout = false): this {
    return this.with({ partitionName: name && `persist:${name}`, shouldClearCookiesOnLogout: clearCookiesOnLogout });
  }

  withHandlingSuccessfulLoad(): this {
    return this.with({ handlingSuccessfulLoad: true });
  }

  /** The https addresses for which the page wants a new window open outside the application. */
  withAllowPopups(): this {
    return this.with({ allowPopups: true });
  }

  /** So do its http addresses. */
  withAllowInsecureNavigation(): this {
    return this.with({ allowInsecureNavigation: true });
  }

  withAdditionalOriginPatterns(patterns: string[]): this {
    this.originPatterns = patterns;
    return this;
  }

  /** The page hears `beforeunload` when it is destroyed. */
  withGracefulClose(): this {
    return this.with({ gracefulClose: true });
  }

  build(): EmbeddedContentOptions {
    return {
      ...this.source,
      id: newGuid(),
      additionalStyles: {},
      allowedUrls: [],
      customHeaders: {},
      disableWebSecurity: false,
      partitionName: '',
      shouldClearCookiesOnLogout: false,
      handlingSuccessfulLoad: false,
      allowPopups: false,
      allowInsecureNavigation: false,
      gracefulClose: false,
      messagesAllowedOrigins: [...this.originPatterns, new URL(this.source.url).origin],
      ...this.chosen,
    };
  }

  private with(options: Partial<EmbeddedContentOptions>): this {
    this.chosen = { ...this.chosen, ...options };
    return this;
  }
}
