// A module of its own: imported on demand, a bundled CommonJS package gives only its default export.
export { context, curveKeyPair, Publisher, Subscriber } from 'zeromq';
