import { css } from '@emotion/css';
import type { ServiceMessageKind } from '../../../model';
import { colours, useLocalizedStrings } from '../../../ui';
import { chatServiceMessageStrings } from './conversation.strings';

const line = css({
  paddingBottom: 24,
  color: colours.text.muted,
  overflowWrap: 'anywhere',
  textAlign: 'center',
  '& b': { color: colours.text.default, fontWeight: 600, unicodeBidi: 'isolate' },
});

interface ServiceLineProps {
  id?: string;
  testId?: string;
  /** `<b>{0}</b>` stands for the name, which is shown as text whatever it holds. */
  text: string;
  name?: string;
  className?: string;
}

export function ServiceLine({ id, testId, text, name, className = '' }: ServiceLineProps) {
  const [before, after] = text.split('<b>{0}</b>');
  return (
    <div id={id} className={`${line} ${className}`} data-testid={testId}>
      {before}
      {after !== undefined && <b>{name}</b>}
      {after}
    </div>
  );
}

const elementIds: Record<ServiceMessageKind, string> = {
  youWereAdded: 'addedAgentLabel',
  youInvitedAgent: 'invitedAgentLabel',
  agentLeft: 'agentLeftChatLabel',
  chatWasRedirectedToQueue: 'chatWasRedirectedToQueueLabel',
};

export const isServiceKind = (deliveryType: string): deliveryType is ServiceMessageKind => deliveryType in elementIds;

export function ChatServiceMessage({ id, content, kind }: { id?: string; content?: string; kind: ServiceMessageKind }) {
  const { strings } = useLocalizedStrings(chatServiceMessageStrings);
  return <ServiceLine id={elementIds[kind]} testId={id} text={strings[kind]} name={content} />;
}
