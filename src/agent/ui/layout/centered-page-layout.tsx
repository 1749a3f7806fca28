import { css, cx } from '@emotion/css';
import { type CSSProperties, createContext, type ReactNode, useMemo, useState } from 'react';

/** Lets content spill out of the page's frame for a while. */
export const PageOverflowContext = createContext({ show() {}, hide() {} });

const frame = css({ width: '100%', maxWidth: 971, height: '100%', margin: '0 auto', padding: '0 24px' });
const content = css({ height: '100%' });

export function CenteredPageLayout({ className, children }: { className?: string; children: ReactNode }) {
  const [overflow, setOverflow] = useState<CSSProperties['overflow']>();
  const control = useMemo(() => ({ show: () => setOverflow('visible'), hide: () => setOverflow('hidden') }), []);
  return (
    <PageOverflowContext value={control}>
      <div autotest-selector="centered-page-responsive-layout" className={cx(frame, className)} style={{ overflow }}>
        <div className={content}>{children}</div>
      </div>
    </PageOverflowContext>
  );
}
