/*
 * Calls methods of the embedding application through window messages and matches its replies by a
 * random id. `call` drops its receiver after the first reply, whereas `subscribe` keeps it to
 * receive later values.
 */
import { sdkProtocol } from '#shared/platform-sdk/messages';
import { applicationOrigin } from '../http/origins';

const receivers = new Map();

addEventListener('message', ({ source, origin, data }) => {
  // Messages from other windows, origins or protocols are ignored.
  if (source === parent && origin === applicationOrigin && data?.protocol === sdkProtocol)
    receivers.get(data.id)?.(data);
});

function send(method, args, receiver) {
  const id = crypto.randomUUID();
  receivers.set(id, receiver);
  parent.postMessage({ protocol: sdkProtocol, id, method, args }, applicationOrigin);
}

export function call(method, ...args) {
  return new Promise((resolve, reject) =>
    send(method, args, ({ id, failed, value }) => {
      receivers.delete(id);
      if (failed) reject(new Error(`${method} has failed`));
      else resolve(value);
    }),
  );
}

export function subscribe(method, onValue) {
  send(method, [], ({ failed, value }) => failed || onValue(value));
}
