/*
 * Keeps one record for each meeting id and is the common source for what is open and in which
 * state. Records aren't changed in place: update() puts a merged copy into the map, so a record
 * that a caller already holds keeps the values it had when it was read. Meetings are found
 * directly by their id, but by window id only through a search of all records.
 */
import type { StartMeetingPayload } from '#shared/channels/types';
import type { PageId } from '#shell';
import type { AppWindow } from '../../window/app-window';

export const MeetingWindowState = { Loading: 0, Loaded: 1, Failed: 2, Leaving: 3 } as const;
export type MeetingWindowState = (typeof MeetingWindowState)[keyof typeof MeetingWindowState];

export interface MeetingWindowRecord {
  readonly meetingId: string;
  readonly appWindow: AppWindow;
  readonly state: MeetingWindowState;
  readonly authToken?: string;
  /** Asked for while the meeting was leaving: opens once its window is gone. */
  readonly next?: StartMeetingPayload;
}

/** The open meetings, in the order in which they were opened. */
export class MeetingWindowStateService {
  private readonly records = new Map<string, MeetingWindowRecord>();

  /**
   * Replaces a record with the same id as a whole, including its state and any queued start, so
   * callers check getMeeting() first.
   */
  addMeetingWindow(meetingId: string, appWindow: AppWindow, authToken?: string): void {
    this.records.set(meetingId, { meetingId, appWindow, authToken, state: MeetingWindowState.Loading });
  }

  /** @returns False for a meeting that is leaving: it only goes. */
  updateMeetingState(meetingId: string, state: MeetingWindowState): boolean {
    // An unknown meeting isn't leaving, so the answer for it is true although nothing is stored.
    if (this.records.get(meetingId)?.state === MeetingWindowState.Leaving) return false;
    this.update(meetingId, { state });
    return true;
  }

  openNext(meetingId: string, next: StartMeetingPayload): void {
    this.update(meetingId, { next });
  }

  updateMeetingToken(meetingId: string, authToken: string): void {
    this.update(meetingId, { authToken });
  }

  hasActiveMeetings(): boolean {
    return this.records.size > 0;
  }

  getAllMeetings(): MeetingWindowRecord[] {
    // A new array each time, which lets callers delete or update records while they loop over it.
    return [...this.records.values()];
  }

  getMeetingByWindowId(pageId: PageId | undefined): MeetingWindowRecord | undefined {
    return this.getAllMeetings().find(({ appWindow }) => appWindow.id === pageId);
  }

  getMeeting(meetingId: string): MeetingWindowRecord | undefined {
    return this.records.get(meetingId);
  }

  getMeetingWindowByMeetingId(meetingId: string): AppWindow | undefined {
    return this.records.get(meetingId)?.appWindow;
  }

  getMeetingWindowByAppWindowId(pageId: PageId | undefined): AppWindow | undefined {
    return this.getMeetingByWindowId(pageId)?.appWindow;
  }

  getAllMetingWindows(): AppWindow[] {
    return this.getAllMeetings().map(({ appWindow }) => appWindow);
  }

  deleteMeetingWindow(meetingId: string): boolean {
    return this.records.delete(meetingId);
  }

  clearAll(): void {
    this.records.clear();
  }

  private update(meetingId: string, changes: Partial<MeetingWindowRecord>): void {
    const record = this.records.get(meetingId);
    // Changes for a meeting without a record are dropped, so a late event can't bring a closed
    // meeting back.
    if (record) this.records.set(meetingId, { ...record, ...changes });
  }
}
