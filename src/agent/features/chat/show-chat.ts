import { AgentRoute, AgentStatus } from '../../model';
import {
  type AppStore,
  agentStatusActions,
  chatsActions,
  selectCurrentStatusName,
  selectKessaInterop,
} from '../../state';

/** For the click on a notice. */
export function showChat({ dispatch, getState }: AppStore, chatId: string): void {
  dispatch(chatsActions.selectChat(chatId));
  // In any other status the agent is busy elsewhere, or the chat has ended.
  if (selectCurrentStatusName(getState()) !== AgentStatus.BusyChatting) return;
  dispatch(agentStatusActions.setActiveTab(AgentRoute.ChatView));
  void selectKessaInterop(getState()).navigate(AgentRoute.ChatView);
}
