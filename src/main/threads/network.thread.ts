import { type MessagePort, parentPort } from 'node:worker_threads';
import { NetworkChangeListener, networkChangedEvent } from './network-change-listener';
import { type NetworkEvent, type NetworkThreadMessage, ThreadCloseHandshake } from './thread-messages';

function listen(parent: MessagePort): void {
  const post = (message: NetworkThreadMessage) => parent.postMessage(message);
  const listener = new NetworkChangeListener();
  let previous: NetworkEvent | undefined;

  listener.start();
  listener.on(networkChangedEvent, (value) => {
    if (previous?.interfaceName === value.interfaceName && previous.isConnected === value.isConnected) return;
    previous = value;
    post({ type: 'network-event', value });
  });
  parent.on('message', ({ type }: NetworkThreadMessage) => {
    if (type !== ThreadCloseHandshake.Initiate) return;
    listener.stop();
    post({ type: ThreadCloseHandshake.Confirm });
  });
}

if (parentPort) listen(parentPort);
