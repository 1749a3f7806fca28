/*
 * Signs an agent in and makes it available once; each call of `arrive` then queues one chat at the
 * service and polls the store until its parts are there.
 */
import type { ControlValues } from '../../../service/controls/controls';
import { agentStatusActions, availablePayload, selectChat, selectPreDefinedMessagesForQueue } from '../state';
import { type AgentOptions, type ContactCenter, startAgent } from './start-agent';

/** An available agent. `arrive` queues a chat and gives its id when all that belongs to it has been loaded. */
export async function startChatting(stage: ContactCenter, options?: AgentOptions) {
  const agent = await startAgent(stage, options);
  agent.dispatch(agentStatusActions.setAgentStatus(availablePayload()));

  async function arrive(values: ControlValues<'queue-chat'> = {}): Promise<string> {
    const { id = '' } = await stage.service.control('queue-chat', values);
    await agent
      .expect((state) => {
        const chat = selectChat(state, id);
        const [canned] = selectPreDefinedMessagesForQueue(state, chat?.chatContent.queue);
        // Without a canned message or a chat the chain is undefined, which keeps the wait going.
        // The queue is known only from the chat, so both depend on its arrival.
        return canned && chat?.contactDetails.value && chat.participants && chat.classification.settings;
      })
      .toBeDefined();
    return id;
  }
  return { agent, arrive };
}
