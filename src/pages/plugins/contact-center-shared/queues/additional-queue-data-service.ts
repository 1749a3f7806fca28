import { Injectable, type Type } from '@angular/core';

export interface AdditionalQueueColumn {
  /** Gets the input `queueId`. */
  component: Type<unknown>;
  /** A CSS length. */
  width: string;
  leftBorder: boolean;
  autoTestSelector: string;
  headerTranslationKey: string;
}

/** What the embedding application adds to the queue statistics. This one adds nothing. */
@Injectable({ providedIn: 'root' })
export class AdditionalQueueDataService {
  readonly additionalColumns: AdditionalQueueColumn[] = [];
  /** For the tiles of a queue. Gets the inputs `queueId`, `metricsMode`, `setShowButton` and `isFocusable`. */
  readonly actionComponent?: Type<unknown>;
}
