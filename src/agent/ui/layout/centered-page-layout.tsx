/*
 * Centres its children in a column of limited width and full height.
 */
import { css, cx } from '@emotion/css';
import type { ReactNode } from 'react';

const frame = css({ width: '100%', maxWidth: 971, height: '100%', margin: '0 auto', padding: '0 24px' });
const content = css({ height: '100%' });

/**
 * `className` lands on the outer frame, after its own styles, so an Emotion class can override the
 * width or the padding.
 */
export function CenteredPageLayout({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <div autotest-selector="centered-page-responsive-layout" className={cx(frame, className)}>
      <div className={content}>{children}</div>
    </div>
  );
}
