import type { Acknowledgement, AcknowledgementCode, HubEvents, HubName } from '#shared/contact-center/hubs';
import { appLogger } from '../model';
import type { AppStore } from '../state';

export interface HubContext {
  store: AppStore;
  sessionId: string;
  /** Answers an event through the agent hub. */
  done(acknowledgement: Acknowledgement): Promise<void>;
}

type HandlersOf<Events> = {
  [Event in keyof Events]?: (context: HubContext, ...args: Events[Event] & unknown[]) => unknown;
};

/** Gets the fields that follow the request's code. */
export type CustomRequestHandler = (context: HubContext, ...fields: string[]) => AcknowledgementCode;

/** What a feature wants to hear of the hubs. An event's arguments follow the context as the server sent them. */
export type HubHandlers = { [Hub in HubName]?: HandlersOf<HubEvents[Hub]> } & {
  /** By the code with which an outside system's request begins. */
  customRequests?: Record<string, CustomRequestHandler>;
};

/** All features share the one event that carries the requests of outside systems. */
export function answeringCustomRequests(features: readonly HubHandlers[]): HubHandlers {
  const handlers = new Map(features.flatMap(({ customRequests = {} }) => Object.entries(customRequests)));
  return {
    AgentHub: {
      SendCustomRequest(context, _sessionId, request) {
        appLogger.info({ logContext: 'Call Management', message: '[SendCustomRequest]', contents: request });
        const [id = '', ...fields] = String(request).split('\r');
        const code = handlers.get(id)?.(context, ...fields) ?? 'FeatureNotImplemented';
        context.done({ ErrorCode: code, Message: code }).catch((error) => {
          appLogger.error({ logContext: 'SignalR', message: "Can't acknowledge SendCustomRequest", contents: error });
        });
      },
    },
  };
}
