import { css } from '@emotion/css';
import { useState } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { getInitials } from '../../../host';
import { ChatType, type ChatContactDetails as Contact } from '../../../model';
import {
  selectChatQueue,
  selectIsMultichatEnabled,
  selectShowChatVisitorIpAddress,
  useAppSelector,
} from '../../../state';
import { ChevronDownIcon, ChevronUpIcon, colours, QueueLabel, RoundIconButton, useLocalizedStrings } from '../../../ui';
import { chatDetailsStrings } from './details.strings';

export const addAgentButtonId = 'contact-details-add-agent';

const head = css({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 4,
  padding: '24px 20px 16px',
  textAlign: 'center',
  '& svg': { verticalAlign: 'text-bottom' },
  '& button': { marginTop: 8, color: colours.button.iconNeutralIntense },
});
const avatar = css({
  display: 'grid',
  placeItems: 'center',
  width: 64,
  height: 64,
  marginBottom: 8,
  borderRadius: '50%',
  background: 'var(--blue-2)',
  color: 'var(--blue-8)',
  fontSize: 22,
  fontWeight: 600,
});
const nameLines = css({
  display: '-webkit-box',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 4,
  overflow: 'hidden',
  overflowWrap: 'anywhere',
  fontSize: 15,
  fontWeight: 600,
});
const section = css({ margin: '0 20px', padding: '8px 0', borderTop: `1px solid ${colours.border.neutral}` });
const field = css({ padding: '6px 0', '& > :last-child': { fontWeight: 500, userSelect: 'text' } });
const toggle = css({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  width: '100%',
  padding: '8px 0',
  border: 0,
  borderRadius: 4,
  background: 'none',
  color: 'inherit',
  font: 'var(--font-strong)',
  textAlign: 'start',
  cursor: 'pointer',
});

function ChatDetailField({ name, label, value }: { name: string; label: string; value?: string }) {
  const id = `contact-details-${name}`;
  if (!value) return null;
  return (
    <div className={field}>
      <div id={`${id}-label`} className="strell-truncate strell-muted">
        {label}
      </div>
      <div id={id} className="strell-truncate" title={value}>
        {value}
      </div>
    </div>
  );
}

function ChatParametersSection({ ipAddress, browserInfo, deviceInfo, deviceOsInfo }: Contact) {
  const { strings } = useLocalizedStrings(chatDetailsStrings);
  const showsIpAddress = useAppSelector(selectShowChatVisitorIpAddress);
  const [isExpanded, setExpanded] = useState(false);
  if (!ipAddress && !browserInfo && !deviceInfo && !deviceOsInfo) return null;
  return (
    <div className={section}>
      {isExpanded && (
        <div id="details-modal">
          {showsIpAddress && <ChatDetailField name="ip-address" label={strings.ipAddress} value={ipAddress} />}
          <ChatDetailField name="browser" label={strings.browser} value={browserInfo} />
          <ChatDetailField name="device-type" label={strings.deviceType} value={deviceInfo} />
          <ChatDetailField name="platform" label={strings.platform} value={deviceOsInfo} />
        </div>
      )}
      <h1>
        <button
          id="show-hide-section"
          type="button"
          className={toggle}
          aria-expanded={isExpanded}
          aria-controls="details-modal"
          onClick={() => setExpanded(!isExpanded)}
        >
          {isExpanded ? strings.hideChatParameters : strings.viewChatParameters}
          {isExpanded ? <ChevronUpIcon /> : <ChevronDownIcon />}
        </button>
      </h1>
    </div>
  );
}

interface ChatContactDetailsProps {
  selectedChatId: string;
  contact: Contact;
  openAgentList(): void;
}

export function ChatContactDetails({ selectedChatId, contact, openAgentList }: ChatContactDetailsProps) {
  const { strings } = useLocalizedStrings(chatDetailsStrings);
  const queue = useAppSelector((state) => selectChatQueue(state, selectedChatId));
  const isMultichatEnabled = useAppSelector(selectIsMultichatEnabled);
  const name = contact.displayName || contact.userId;
  const customFields = (contact.extraFields ?? [])
    .filter(({ value }) => value.trim())
    .map(({ name: label, value }, position) => ({ name: `custom-field-${position}`, label, value: value.trim() }));

  return (
    <>
      <div id="destination-contact" className={head}>
        <div id="contact-details-avatar" className={avatar} aria-hidden="true">
          {getInitials(contact.displayName) || <StrellIcon type="ic-user-32" />}
        </div>
        <div id="contact-details-name" className={nameLines} title={name} data-qa="primary-info">
          {name}
        </div>
        <QueueLabel id="contact-details-queue" queue={queue} numberOfLines={4} />
        {isMultichatEnabled && (
          <RoundIconButton id={addAgentButtonId} label={strings.addAgentButtonLabel} rounded onClick={openAgentList}>
            <StrellIcon type="ic-user-add-16" />
          </RoundIconButton>
        )}
      </div>
      {contact.chatType !== ChatType.SMS && (
        <>
          <div className={section}>
            <ChatDetailField name="user-id" label={strings.userId} value={contact.userId} />
            <ChatDetailField name="phone-number" label={strings.phoneNumber} value={contact.phoneNumber} />
            <ChatDetailField name="email" label={strings.email} value={contact.emailAddress} />
          </div>
          {customFields.length > 0 && (
            <div className={section}>
              {customFields.map((custom) => (
                <ChatDetailField key={custom.name} {...custom} />
              ))}
            </div>
          )}
          <ChatParametersSection {...contact} />
        </>
      )}
    </>
  );
}
