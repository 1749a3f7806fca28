import { Injectable } from '@angular/core';
import type { MetricsPayload } from '#shared/contact-center/dashboard';

/** What is subscribed again after each connection. A payload is matched whole. */
@Injectable()
export class MetricSubscriptionService {
  private readonly subscriptions = new Map<string, MetricsPayload>();

  add(payload: MetricsPayload): void {
    this.subscriptions.set(JSON.stringify(payload), payload);
  }

  remove(payload: MetricsPayload): void {
    this.subscriptions.delete(JSON.stringify(payload));
  }

  getAll(): MetricsPayload[] {
    return [...this.subscriptions.values()];
  }
}
