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

export function connect({ queryUrl, querySecret }: IsolatedSettings): MainProcess {
  const handlers = new Map<string, (command: never) => unknown>();
  Reflect.set(window, receiverName, (batch: string) =>
    (JSON.parse(batch) as Command[]).map((command) => handlers.get(command.type)?.(command as never)).at(-1),
  );

  // The first signal of a task goes at once, and those that follow it go together.
  let following: (FrameSignal | PageSignal)[] | undefined;
  const postNow = (signals: unknown[]) => Reflect.get(window, bindingName)(JSON.stringify(signals));
  function flush(): void {
    if (following?.length) postNow(following);
    following = undefined;
  }

  return {
    post(signal) {
      if (following) {
        following.push(signal);
        return;
      }
      postNow([signal]);
      following = [];
      queueMicrotask(flush);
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
