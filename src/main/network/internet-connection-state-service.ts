import { CONNREFUSED, Resolver, TIMEOUT } from 'node:dns/promises';
import { defer, firstValueFrom, type Observable } from 'rxjs';
import { NetworkStateQueries } from '#shared/channels/names';
import type { ConnectionState } from '#shared/channels/types';
import { createPrefixedLogger, type Logger } from '#shared/logging/prefixed-logger';
import { deepEqual } from '#shared/values/deep-equal';
import { uniqueValues } from '#shared/values/unique-values';
import { getDeployment } from '../deployment/deployment';
import { channels } from '../messaging/channels';

const cacheValidityTimeMs = 5000;

/** No server was reached. Every other error is a server's answer, which shows that the network works. */
const offlineIndicatingErrorCodes: unknown[] = [TIMEOUT, CONNREFUSED];

/** Tells whether the network really works, by asking DNS: a link can be up and lead nowhere. */
export class InternetConnectionStateService {
  private readonly logger: Logger;
  private readonly domain: string;
  private resolver?: Resolver;
  private servers: string[] = [];
  private cache?: { state: ConnectionState; storedAt: number };
  private pending?: Promise<ConnectionState>;
  private readonly counts = { successQueriesCount: 0, failedQueriesCount: 0 };

  /** @param readSystemServers Only a new resolver reads the system's configuration anew. */
  constructor(
    logger: Logger,
    apiUrl: string,
    private readonly readSystemServers = () => new Resolver().getServers(),
  ) {
    this.logger = createPrefixedLogger('[InternetConnectionStateService]', logger);
    this.domain = new URL(apiUrl).hostname.split('.').slice(-2).join('.');
  }

  initialize(): void {
    this.resolver = new Resolver({ timeout: 6000, tries: 2 });
    this.setServersList(this.resolver, this.currentServers());
    channels.handle(NetworkStateQueries.InternetConnectionState, () => firstValueFrom(this.getConnectionState()));
    this.logger.info('Initialized', { dnsServersCount: this.servers.length });
  }

  dispose(): void {
    channels.removeAll(NetworkStateQueries.InternetConnectionState);
    this.resolver?.cancel();
    this.resolver = undefined;
    this.cache = undefined;
    this.logger.info('Disposed');
  }

  getConnectionState(): Observable<ConnectionState> {
    return defer(async () => {
      if (!this.resolver) return 'offline';
      if (this.cache && performance.now() - this.cache.storedAt < cacheValidityTimeMs) return this.cache.state;
      this.pending ??= this.executeDnsQuery(this.resolver).finally(() => (this.pending = undefined));
      return this.pending;
    });
  }

  private async executeDnsQuery(resolver: Resolver): Promise<ConnectionState> {
    this.logger.info('Executing DNS query');
    const state = await this.ask(resolver);
    this.cache = { state, storedAt: performance.now() };
    return state;
  }

  private async ask(resolver: Resolver): Promise<ConnectionState> {
    const start = performance.now();
    try {
      const { nsname } = await resolver.resolveSoa(this.domain);
      const responseAfter = `${Math.round(performance.now() - start)}ms`;
      this.counts.successQueriesCount++;
      this.logger.info('DNS query succeed', { responseAfter, ...this.counts, resolvedName: nsname });
      return 'online';
    } catch (error) {
      if (!this.resolver) return 'offline';
      const { code, message } = error as NodeJS.ErrnoException;
      const isOfflineStatusError = offlineIndicatingErrorCodes.includes(code);
      this.counts.failedQueriesCount++;
      this.logger.debug('DNS query failed', {
        isOfflineStatusError,
        errorMessage: message,
        dnsServersCount: this.servers.length,
        ...this.counts,
      });
      if (!this.tryUpdateServersList(resolver)) return isOfflineStatusError ? 'offline' : 'online';
      this.logger.debug('Retrying after DNS servers list update');
      return this.ask(resolver);
    }
  }

  /** @returns Whether the list was stale, as it is after a change of network. */
  private tryUpdateServersList(resolver: Resolver): boolean {
    const valid = this.currentServers();
    if (deepEqual(valid, this.servers)) return false;
    this.logger.debug('Current servers list is invalid', {
      dnsServersCount: { current: this.servers.length, valid: valid.length },
    });
    this.setServersList(resolver, valid);
    return true;
  }

  private currentServers(): string[] {
    return uniqueValues([...this.readSystemServers(), ...Object.values(getDeployment().publicDnsServers)]);
  }

  private setServersList(resolver: Resolver, servers: string[]): void {
    resolver.cancel();
    resolver.setServers(servers);
    this.servers = servers;
  }
}
