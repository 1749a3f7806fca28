import { Injectable } from '@angular/core';

/** The hosts whose cross-origin rules refuse a request that carries our headers. */
@Injectable({ providedIn: 'root' })
export class CorsDomainsSensitiveService {
  private readonly hostNames = new Set<string>();

  get domains(): string[] {
    return [...this.hostNames];
  }

  initialize(hostNames: readonly string[]): void {
    for (const hostName of hostNames) this.hostNames.add(hostName);
  }

  /** Compares whole names: an entry with a star matches nothing here. */
  includesDomain(hostName: string | undefined): boolean {
    return hostName !== undefined && this.hostNames.has(hostName);
  }
}
