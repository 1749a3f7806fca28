import { unwrap } from '../../common/values';
import {
  bindingName,
  type Command,
  type FrameSignal,
  type IsolatedSettings,
  type PageSignal,
  type Query,
  receiverName,
} from '../../common/wire';

export interface MainProcess {
  post(signal: FrameSignal | PageSignal): void;
  /** Sends what was posted now, not at the end of the task. */
  flush(): void;
  /** The page stands still until the answer is there. */
  query(query: Query): unknown;
  on<Type extends Command['type']>(type: Type, handler: (command: Extract<Command, { type: Type }>) => unknown): void;
}

/** Of one task. More than a few log entries and the message that they announce. */
const sentSingly = 20;

export function connect({ queryUrl, querySecret }: IsolatedSettings): MainProcess {
  const handlers = new Map<string, (command: never) => unknown>();
  Reflect.set(window, receiverName, (batch: string) =>
    (JSON.parse(batch) as Command[]).map((command) => handlers.get(command.type)?.(command as never)).at(-1),
  );

  // A task's first signals go at once, since it may still work for long. A burst's others go together.
  let ofThisTask = 0;
  let waiting: (FrameSignal | PageSignal)[] = [];
  const postNow = (signals: unknown[]) => Reflect.get(window, bindingName)(JSON.stringify(signals));
  function flush(): void {
    if (waiting.length > 0) postNow(waiting);
    waiting = [];
  }
  function endTask(): void {
    flush();
    ofThisTask = 0;
  }

  return {
    post(signal) {
      if (ofThisTask === 0) queueMicrotask(endTask);
      ofThisTask++;
      if (ofThisTask > sentSingly) waiting.push(signal);
      else postNow([signal]);
    },
    flush,
    query(query) {
      flush();
      const request = new XMLHttpRequest();
      request.open('POST', queryUrl, false);
      request.send(querySecret + JSON.stringify(query));
      return unwrap(JSON.parse(request.responseText));
    },
    on: (type, handler) => handlers.set(type, handler),
  };
}
