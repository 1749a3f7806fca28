/*
 * Shows the suspended e-mails in a scrolling table and loads them page by page. Mounting, a
 * changed count in the update event or a changed connection state dispatches a request, and so
 * does reaching the end of the scroll area while the store counts more e-mails than it has. The
 * rows come back through the store; until the first ones arrive, placeholder rows fill the table.
 * One focus index decides which row's button the Tab key reaches.
 */
import { css } from '@emotion/css';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import {
  emailActions,
  selectIsConnectionError,
  selectSuspendedEmails,
  useAppDispatch,
  useAppSelector,
} from '../../../state';
import { OfflineScreen, ScrollArea, Spinner, subtleBorder, useLiveAnnouncement } from '../../../ui';
import { useEmailTranslations } from '../texts';
import { SuspendedEmailRow } from './suspended-email-row';

const SUSPENDED_EMAILS_PAGE_SIZE = 25;

const list = css({ maxWidth: 944, margin: '0 auto' });
const scrolling = css({ maxHeight: 'max(200px, 100vh - 240px)' });
/**
 * The fixed layout takes the column widths from the header cells, so long subjects can't widen a
 * column. The body cells are positioned too, so without its z-index the sticky header would be
 * painted under them.
 */
const table = css({
  width: '100%',
  borderCollapse: 'collapse',
  tableLayout: 'fixed',
  th: {
    position: 'sticky',
    top: 0,
    zIndex: 1,
    padding: 8,
    background: 'var(--bg-default-component)',
    color: 'var(--text-muted)',
    fontWeight: 500,
    textAlign: 'start',
  },
  td: { position: 'relative', padding: '12px 8px', borderTop: subtleBorder, '&:last-child': { textAlign: 'end' } },
  '.line': { display: 'flex', gap: 8 },
  '.strell-skeleton-animation': { height: 16 },
});
const loading = css({ padding: 12, textAlign: 'center' });

const placeholders = Array.from({ length: SUSPENDED_EMAILS_PAGE_SIZE }, (_, row) => row).map((row) => (
  <tr key={row}>
    <td colSpan={4}>
      <div className="strell-skeleton-animation" />
    </td>
  </tr>
));

/** The service is always asked for the list from its start, one page longer than what is loaded. */
export function SuspendedEmailList() {
  const { translations } = useEmailTranslations();
  const { emails, isLoading, count, countUpdateEvent } = useAppSelector(selectSuspendedEmails);
  const isOffline = useAppSelector(selectIsConnectionError);
  const dispatch = useAppDispatch();
  const ref = useRef<HTMLTableElement>(null);
  const { focusedIndex, setFocusedIndex } = useRovingFocus({ ref, selector: 'button', orientation: 'vertical' });
  const isEmpty = emails.length === 0;
  const [announcement, clearAnnouncement] = useLiveAnnouncement(
    isEmpty ? translations.PageIsLoading : translations.PageLoaded,
  );

  // Rounds down to full pages and asks for one more: 0 loaded gives 25, 25 of 60 gives 50. The
  // smaller of count and length lets the request shrink with the list: 50 loaded but a count of 20
  // gives 25.
  function load() {
    const pages = Math.floor(Math.min(count, emails.length) / SUSPENDED_EMAILS_PAGE_SIZE) + 1;
    dispatch(emailActions.suspendedEmailsRequested({ top: pages * SUSPENDED_EMAILS_PAGE_SIZE }));
  }
  // Reads the current rows and count without making them dependencies of the effect; as
  // dependencies, each loaded page would set off another request.
  const loadFor = useEffectEvent((_count: number | undefined, _isOffline: boolean) => load());
  useEffect(() => loadFor(countUpdateEvent?.count, isOffline), [countUpdateEvent?.count, isOffline]);

  // Rows already loaded stay visible without a connection; the offline screen needs an empty list
  // and no request under way.
  if (isOffline && !isLoading && isEmpty) return <OfflineScreen />;
  return (
    <div className={list} autotest-selector="suspended-email-list">
      <span className="strell-sr-only" aria-live="polite">
        {announcement}
      </span>
      <ScrollArea className={scrolling} onYReachEnd={() => !isLoading && !isEmpty && emails.length < count && load()}>
        <table
          ref={ref}
          className={table}
          aria-label={translations.AssignedEmails}
          aria-busy={isLoading}
          onKeyDown={clearAnnouncement}
          onBlur={() => setFocusedIndex(0)}
        >
          <thead>
            <tr>
              <th style={{ width: '50%' }}>{translations.Email}</th>
              <th style={{ width: '15%' }} className="strell-truncate">
                {translations.Assigned}
              </th>
              <th style={{ width: '17%' }} className="strell-truncate">
                {translations.DueDate}
              </th>
              <th>
                <span className="strell-sr-only">{translations.Resume}</span>
              </th>
            </tr>
          </thead>
          <tbody>
            {isEmpty
              ? placeholders
              : emails.map((email, index) => (
                  <SuspendedEmailRow key={email.mailId} email={email} tabIndex={index === focusedIndex ? 0 : -1} />
                ))}
          </tbody>
        </table>
        {isLoading && (
          <div className={loading} autotest-selector="assigned-list-loading">
            <Spinner size={35} color="var(--gray-6)" />
          </div>
        )}
      </ScrollArea>
    </div>
  );
}
