import type { FastifyInstance } from 'fastify';
import type { CrossOriginRule } from './http/cross-origin';
import type { Site } from './http/sites';
import type { SocketRoute } from './http/sockets';
import type { LazyProvider } from './provider/provider';
import type { State } from './state';

/** What one area of the service adds to the server. It is asked again, with a new state, after a reset. */
export type ServiceArea = (service: { state: State; provider: LazyProvider; port: number; userDataFolder: string }) => {
  /** Hooks and parsers that it adds hold for its own routes only. */
  addRoutes?(app: FastifyInstance): void;
  crossOrigin?: CrossOriginRule[];
  sockets?: SocketRoute[];
  sites?: Site[];
};
