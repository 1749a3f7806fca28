/*
 * Frames an e-mail screen as a tab panel, with the question about unsaved drafts and the action
 * panel around it. The busy flag in the store decides between the screen and a spinner, and the
 * same spinner stands in while a lazily loaded screen arrives.
 */
import { css } from '@emotion/css';
import { type ReactNode, Suspense } from 'react';
import type { AgentRoute } from '../../../model';
import { selectIsEmailBusy, useAppSelector } from '../../../state';
import { AriaRole, ErrorBoundary, Spinner } from '../../../ui';
import { EmailActionPanel } from '../finishing/action-panel';
import { useEmailTranslations } from '../texts';
import { UnsavedProgressModal } from './unsaved-progress';

const column = css({ display: 'flex', flexDirection: 'column', height: '100%', minHeight: 0 });
const centre = css({ display: 'grid', flex: 1, placeItems: 'center' });

function Working() {
  const { translations } = useEmailTranslations();
  return (
    <div
      className={centre}
      autotest-selector="email-loading-spinner"
      role="progressbar"
      aria-label={translations.PageIsLoading}
    >
      <Spinner size={44} color="var(--blue-5)" />
    </div>
  );
}

/** The frame of every e-mail screen. While an operation runs the screen is gone, and starts afresh afterwards. */
export function EmailTabPanel({ id, children }: { id: AgentRoute; children: ReactNode }) {
  // Being busy unmounts the children and the action panel, so whatever must outlive an operation
  // belongs in the store. UnsavedProgressModal sits outside this choice and stays mounted. The
  // error boundary wraps the screen alone: if that throws, the action panel is still there.
  const isBusy = useAppSelector(selectIsEmailBusy);
  return (
    <div id={`${id}-tabpanel`} className={column} role={AriaRole.Tabpanel} aria-labelledby={`${id}-tab`}>
      <UnsavedProgressModal />
      <main id="email" className={column}>
        {isBusy ? (
          <Working />
        ) : (
          <>
            <ErrorBoundary>
              <Suspense fallback={<Working />}>{children}</Suspense>
            </ErrorBoundary>
            <EmailActionPanel />
          </>
        )}
      </main>
    </div>
  );
}
