import { rmSync } from 'node:fs';
import { parse, record, string } from 'valibot';
import { type StoredDashboard, storedDashboards } from '#shared/contact-center/dashboard';
import { readOrSetAside, replaceFileSync } from '#shell/replace-file';

/** The one thing that outlives the service, which ends with the application: a dashboard is the supervisor's work. */
export class DashboardStore {
  private byOwner: Record<string, StoredDashboard[]>;

  constructor(private readonly file: string) {
    this.byOwner = readOrSetAside(file, (text) => parse(record(string(), storedDashboards), JSON.parse(text))) ?? {};
  }

  of(owner: string): StoredDashboard[] {
    return this.byOwner[owner] ?? [];
  }

  replace(owner: string, dashboards: StoredDashboard[]): void {
    const byOwner = { ...this.byOwner, [owner]: dashboards };
    replaceFileSync(this.file, JSON.stringify(byOwner));
    this.byOwner = byOwner;
  }

  erase(): void {
    rmSync(this.file, { force: true });
  }
}
