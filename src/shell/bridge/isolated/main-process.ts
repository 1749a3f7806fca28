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
  /** The page stands still until the answer is there. */
  query(query: Query): unknown;
  on<Type extends Command['type']>(type: Type, handler: (command: Extract<Command, { type: Type }>) => void): void;
}

export function connect({ queryUrl, querySecret }: IsolatedSettings): MainProcess {
  const handlers = new Map<string, (command: never) => void>();
  Reflect.set(window, receiverName, (batch: string) => {
    for (const command of JSON.parse(batch) as Command[]) handlers.get(command.type)?.(command as never);
  });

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
