/*
 * Serves the classification settings and stores what agents save for calls, chats and e-mails. All
 * saves go through one function into a single list in the shared state, after a possible simulated
 * outage. The settings are built anew for each request from the mode held in that same state.
 */
import {
  type ClassificationChannel,
  type ClassificationMode,
  classificationEndpoints,
  type DispositionData,
} from '#shared/contact-center/classification';
import { BackendErrorCode } from '#shared/contact-center/result-codes';
import type { Queue } from '../center/queue';
import { BackendRefusal, type BackendRequest, sessionRoutes } from '../proxy/route';
import { classificationSettings } from './settings';

export interface Classifications {
  mode: ClassificationMode;
  /** Every save, oldest first. */
  readonly saved: { channel: ClassificationChannel; id: string; disposition: DispositionData }[];
}

const heldIn = ({ state }: Pick<BackendRequest, 'state'>) => state.contactCenter.classifications;

/**
 * The queue only has to exist; its settings are the same as those of any other queue.
 */
function settingsOfQueue(request: Pick<BackendRequest, 'state' | 'center'>, isMeant: (queue: Queue) => boolean) {
  if (!request.center.queues.some(isMeant))
    throw new BackendRefusal(404, BackendErrorCode.RECORD_NOT_FOUND, 'There is no such queue.');
  return classificationSettings(heldIn(request).mode);
}

async function save(
  request: Pick<BackendRequest, 'state'> & { body: DispositionData },
  channel: ClassificationChannel,
  id: string,
) {
  const outage = await request.state.outages.endure('classification');
  // "lost" means that the save is kept but the client is told it failed. A client that then tries
  // again adds a second entry for the same id.
  const isSaved = outage === 'off' || outage === 'slow' || outage === 'lost';
  if (isSaved) heldIn(request).saved.push({ channel, id, disposition: request.body });
  if (!isSaved || outage === 'lost')
    throw new BackendRefusal(500, BackendErrorCode.INTERNAL_ERROR, 'The store of classifications has failed.');
}

export const classificationRoutes = sessionRoutes(classificationEndpoints, {
  initialSettings: (request) => classificationSettings(heldIn(request).mode),
  // The id in the path is text, while a queue's own id is a number.
  queueSettings: (request) => settingsOfQueue(request, ({ id }) => String(id) === request.parameters.queueId),
  queueSettingsByName: (request) => settingsOfQueue(request, ({ name }) => name === request.parameters.queueName),

  saveCall(request) {
    const { direction, callId } = request.parameters;
    // Besides refusing other words, this narrows the direction to a channel that save accepts.
    if (direction !== 'inbound' && direction !== 'outbound')
      throw new BackendRefusal(400, BackendErrorCode.FORMAT_ERROR, 'A call is inbound or outbound.');
    return save(request, direction, callId);
  },
  saveChat: (request) => save(request, 'chat', request.parameters.chatId),
  saveEmail: (request) => save(request, 'email', request.parameters.mailId),
  // Saving again adds an entry and replaces none, so the newest one counts. An e-mail never
  // classified gives an empty object.
  savedEmail: (request) =>
    heldIn(request).saved.findLast(({ id }) => id === request.parameters.mailId)?.disposition ?? {},
});
