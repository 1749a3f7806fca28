/*
 * Reads and writes the supervisor's sort of the queues in the host's storage.
 */
import { Injectable, inject } from '@angular/core';
import * as v from 'valibot';
import { CORE_API } from '../../registry/plugin-context';
import { DEFAULT_QUEUES_SORT, type QueueSort } from './queue-sort';

const key = 'contactCenterQueuesSort';
const storedSort = v.object({ active: v.string(), direction: v.optional(v.picklist(['asc', 'desc'])) });

@Injectable({ providedIn: 'root' })
export class QueuesStorageService {
  private readonly storage = inject(CORE_API).storageService;

  getSort(): QueueSort {
    const stored = this.storage.get(key);
    // An absent or malformed value gives the default sort. The column's name is checked only for
    // being a string, so an unknown one passes and `sortQueues` then leaves the order alone.
    return v.is(storedSort, stored) ? stored : DEFAULT_QUEUES_SORT;
  }

  saveSort(sort: QueueSort): void {
    this.storage.set(key, sort);
  }
}
