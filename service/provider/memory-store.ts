/*
 * Keeps the provider's records in a Map by id, so they vanish with the process. Other lookups scan
 * the values, and both expiry and revocation go through removeWhere.
 */
import type { Adapter, AdapterPayload } from 'oidc-provider';

/** Holds one kind of the provider's records. The library's own store forgets live tokens once it has a thousand. */
export class MemoryStore implements Adapter {
  private readonly records = new Map<string, AdapterPayload>();

  async upsert(id: string, payload: AdapterPayload): Promise<void> {
    // Expired records are swept out at each write, not by a timer. The exp field is in seconds and
    // Date.now() in milliseconds; records without exp stay.
    this.removeWhere(({ exp }) => exp !== undefined && exp * 1000 < Date.now());
    this.records.set(id, payload);
  }

  async find(id: string) {
    return this.records.get(id);
  }

  async findByUid(uid: string) {
    return [...this.records.values()].find((record) => record.uid === uid);
  }

  async findByUserCode(userCode: string) {
    return [...this.records.values()].find((record) => record.userCode === userCode);
  }

  async consume(id: string): Promise<void> {
    const record = this.records.get(id);
    // Marks the stored record in place and keeps it, so that a second use can be recognised.
    if (record) record.consumed = Math.floor(Date.now() / 1000);
  }

  async destroy(id: string): Promise<void> {
    this.records.delete(id);
  }

  async revokeByGrantId(grantId: string): Promise<void> {
    this.removeWhere((record) => record.grantId === grantId);
  }

  private removeWhere(isGone: (record: AdapterPayload) => boolean): void {
    // A Map allows entries to be deleted while it is iterated.
    for (const [id, record] of this.records) if (isGone(record)) this.records.delete(id);
  }
}
