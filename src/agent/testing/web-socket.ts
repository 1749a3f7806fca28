import { WebSocket } from 'ws';

class PageSocket extends WebSocket {
  constructor(url: string) {
    super(url);
    // As in a browser, an error that nobody listens to only closes the socket.
    this.on('error', () => {});
  }
}

// The test environment's own socket throws on every event: it mixes its `Event` with that of Node.js.
Object.assign(globalThis, { WebSocket: PageSocket });
