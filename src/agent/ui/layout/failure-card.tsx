/*
 * Shows an error icon and a message in a centred card, with room below for whatever the caller
 * adds, such as a button.
 */
import { css } from '@emotion/css';
import type { ReactNode } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { AriaRole } from '../accessibility/aria';
import { colours } from '../theme/colours';
import { designTokens } from '../theme/design-tokens';
import { InteractionTabPanel, SectionPanel } from './containers';

/**
 * The `>` selectors reach direct children of the card, so a paragraph passed in as a child is
 * styled like the message.
 */
const card = css({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  width: 620,
  maxWidth: '100%',
  minHeight: 135,
  fontSize: designTokens.fontSize,
  textAlign: 'center',
  '& > svg': { color: colours.icon.error },
  '& > p': { fontSize: 14, fontWeight: 600 },
});

/** Stands in for a whole screen that has failed. */
export function FailureCard({ id, text, children }: { id?: string; text: string; children?: ReactNode }) {
  // The panel is used here for its layout alone, without a role or label. The alert role lets
  // screen readers announce the text when the card appears.
  return (
    <InteractionTabPanel>
      <SectionPanel id={id} className={card}>
        <StrellIcon type="ic-error-alert-24" />
        <p role={AriaRole.Alert}>{text}</p>
        {children}
      </SectionPanel>
    </InteractionTabPanel>
  );
}
