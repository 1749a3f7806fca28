/*
 * The frame of an e-mail page: a scrolling area with one centred card, and a heading with the
 * subject and the queue. `EmailPage` hands all its props but the class name straight to the panel,
 * so `id`, `inert` and the children end up there.
 */
import { css, cx } from '@emotion/css';
import type { ReactNode } from 'react';
import type { EmailAssignment } from '../../../model';
import { CenteredPageLayout, QueueLabel, SectionPanel, subtleBorder } from '../../../ui';
import { useEmailTranslations } from '../texts';

/**
 * Without the zero minimum, this would grow with its content instead of scrolling. The gutter on
 * both edges keeps the card centred, and still when a scrollbar appears.
 */
const scroll = css({ flex: 1, minHeight: 0, overflow: 'auto', scrollbarGutter: 'stable both-edges' });
const page = css({ '&&': { maxWidth: 992, height: 'auto', paddingBlock: 20, paddingInline: 14 } });
const card = css({ padding: 0, '&[inert]': { opacity: 0.5 } });

interface EmailPageProps {
  id: string;
  className?: string;
  inert?: boolean;
  children: ReactNode;
}

/** One card in the middle of the room that the bars leave. */
export function EmailPage({ className, ...panel }: EmailPageProps) {
  return (
    <div className={scroll}>
      <CenteredPageLayout className={page}>
        <SectionPanel {...panel} className={cx(card, className)} />
      </CenteredPageLayout>
    </div>
  );
}

const heading = css({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'baseline',
  justifyContent: 'space-between',
  gap: '4px 20px',
  padding: '16px 20px',
  borderBottom: subtleBorder,
  h2: { minWidth: 0, maxHeight: 72, overflow: 'hidden', overflowWrap: 'anywhere' },
});

/**
 * A subject of nothing but blanks counts as none. The text itself decides its direction, and
 * without a queue name there is no label.
 */
export function EmailTitle({ title, emailAssignment }: { title: string; emailAssignment: EmailAssignment }) {
  const { translations } = useEmailTranslations();
  return (
    <div className={heading}>
      <h2 dir="auto">{title?.trim() || translations.NoSubject}</h2>
      {emailAssignment.QueueName && <QueueLabel id="email-queue" queue={emailAssignment.QueueName} />}
    </div>
  );
}
