import { WebSocket } from 'ws';

// The test environment's own socket throws on every event: it mixes its `Event` with that of Node.js.
Object.assign(globalThis, { WebSocket });
