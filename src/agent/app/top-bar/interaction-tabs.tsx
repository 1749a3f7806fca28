import { AgentRoute } from '../../model';
import { NavTab, useLocalizedStrings } from '../../ui';
import { interactionNavStrings } from './interaction-tabs.strings';
import type { Situation } from './situation';

type Tab = [
  id: string,
  text: keyof typeof interactionNavStrings.en,
  route: AgentRoute,
  isShown: (now: Situation) => boolean,
];

const tabs: Tab[] = [
  ['call-details', 'callDetails', AgentRoute.CallDetails, (now) => now.showCallDetails],
  ['dial-out', 'dialOut', AgentRoute.OutboundCall, (now) => now.isDiallingOut && !now.isMakingCall],
  ['transfer', 'transferTo', AgentRoute.Transfer, (now) => now.isTransferring],
  ['conference', 'addToCall', AgentRoute.Conference, (now) => now.canViewAddToCall],
  ['conference-attendees', 'attendees', AgentRoute.ConferenceAttendees, (now) => now.canViewAttendees],
  ['classification', 'classification', AgentRoute.Classification, (now) => now.isClassifying && !now.isEmailing],
  ['chat', 'chats', AgentRoute.ChatView, (now) => now.isChatting],
  ['email', 'emails', AgentRoute.EmailView, (now) => now.isEmailing && !now.isWritingNewEmail],
  ['email-new', 'emails', AgentRoute.EmailSend, (now) => now.isWritingNewEmail],
  [
    'email-classification',
    'classification',
    AgentRoute.EmailClassification,
    (now) => now.isEmailing && now.isClassifying,
  ],
  ['email-reply', 'reply', AgentRoute.EmailReply, (now) => now.isReplying],
  ['email-forward', 'forward', AgentRoute.EmailForward, (now) => now.isForwarding],
  ['email-send-to-queue', 'sendToQueue', AgentRoute.EmailSendToQueue, (now) => now.isSendingToQueue],
];

interface InteractionNavTabsProps {
  situation: Situation;
  activeTab?: AgentRoute;
  updateActiveTab: (route: AgentRoute) => void;
  /** While the keyboard moves among the tabs none is a tab stop, so that Tab leaves them. */
  isFocused: boolean;
}

export function InteractionNavTabs({ situation, activeTab, updateActiveTab, isFocused }: InteractionNavTabsProps) {
  const { strings } = useLocalizedStrings(interactionNavStrings);
  return tabs
    .filter(([, , , isShown]) => isShown(situation))
    .map(([id, text, route]) => (
      <NavTab
        key={id}
        id={`${id}-nav-tab`}
        tabId={`${route}-tab`}
        ariaControls={`${route}-tabpanel`}
        name={strings[text]}
        route={route}
        isActive={activeTab === route}
        tabIndex={activeTab === route && !isFocused ? 0 : -1}
        autoFocus={
          route === AgentRoute.EmailClassification || (route === AgentRoute.Classification && situation.isCallEnded)
        }
        dataSkipIndex={route === AgentRoute.CallDetails ? 0 : undefined}
        updateActiveTab={updateActiveTab}
      />
    ));
}
