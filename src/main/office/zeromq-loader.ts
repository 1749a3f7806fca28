export type ZeroMq = typeof import('./zeromq-binding');

let loading: Promise<ZeroMq> | undefined;

/** Loaded on first need: it is a native add-on, and most users never switch the link on. */
export function getZmqModule(): Promise<ZeroMq> {
  loading ??= import('./zeromq-binding').then((zmq) => {
    // Or a message that no server takes would hold up the application's end.
    zmq.context.blocky = false;
    return zmq;
  });
  return loading;
}
