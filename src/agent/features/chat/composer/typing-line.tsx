/*
 * Tells the agent who else is typing, in a line just above the composer. A selector turns the
 * chat's state into the key of a string, and the component shows that string or nothing.
 */
import { css } from '@emotion/css';
import type { ChatParticipant } from '../../../model';
import { type RootState, selectAgentInfo, selectChat, selectIsMultiAgentChat, useAppSelector } from '../../../state';
import { colours, useLocalizedStrings } from '../../../ui';
import { chatComposerStrings } from './composer.strings';

/** By the number of agents who type. */
const withCustomer = ['isCustomerTyping', 'areCustomerAndAgentTyping', 'areCustomerAndAgentsTyping'] as const;
/**
 * Index 0 means that nobody types, so no line is shown.
 */
const withoutCustomer = [undefined, 'isAgentTyping', 'areAgentsTyping'] as const;

function typingLabelKey(typing: ChatParticipant[]) {
  const count = (type: string) => typing.filter(({ participantType }) => participantType === type).length;
  // Two or more agents share the last label: a visitor and three agents give index 2 of
  // withCustomer, a single agent alone gives index 1 of withoutCustomer.
  return (count('Visitor') > 0 ? withCustomer : withoutCustomer)[Math.min(count('Agent'), 2)];
}

function selectTypingLabelKey(state: RootState, chatId: string) {
  const { participants = [], chatContent } = selectChat(state, chatId) ?? {};
  // With one agent, only the customer can be typing, and a flag left over after the customer has
  // gone is ignored.
  if (!selectIsMultiAgentChat(state, chatId))
    return chatContent?.composer.userIsTyping && !chatContent.userLeftTime ? 'isCustomerTyping' : undefined;
  // The agent's own entry is left out, or they would see themselves typing.
  const { name } = selectAgentInfo(state);
  return typingLabelKey(
    participants.filter(({ isTyping, active, username }) => isTyping && active && username !== name),
  );
}

/**
 * Lies over the space above the composer, so nothing moves when it comes and goes.
 */
const line = css({
  position: 'absolute',
  inset: '-22px 0 auto',
  background: colours.background.defaultPage,
  color: colours.text.muted,
});

export function TypingLine({ chatId }: { chatId: string }) {
  const { strings } = useLocalizedStrings(chatComposerStrings);
  const key = useAppSelector((state) => selectTypingLabelKey(state, chatId));
  if (!key) return null;
  return (
    <div id="is-typing" className={line}>
      {strings[key]}
    </div>
  );
}
