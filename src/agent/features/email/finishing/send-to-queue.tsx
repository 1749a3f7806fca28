/*
 * Lets the agent pick a queue and a priority for sending an e-mail on. Both choices go straight to
 * the store and are read back through selectSendToQueue, so the components here hold no copy of
 * them. The queues form a listbox with one tab stop, whose place is kept by useRovingFocus and
 * returns to the selected queue. The view also puts a cancel button into the action panel for as
 * long as it is mounted; the sending itself is started elsewhere.
 */
import { css } from '@emotion/css';
import { useEffect, useRef } from 'react';
import { StrellButton } from '#kit/react/button';
import { StrellIcon } from '#kit/react/icon';
import { useRovingFocus } from '#kit/react/use-roving-focus';
import { EmailPriority, type EmailQueue, NARROW_WINDOW_WIDTH } from '../../../model';
import { emailActions, selectSendToQueue, useAppDispatch, useAppSelector } from '../../../state';
import {
  ClippedText,
  ComboboxDropdown,
  consuming,
  onActivationKey,
  ResponsiveContentContainer,
  SectionPanel,
} from '../../../ui';
import { useWindowWidthBelow } from '../common/use-window-width-below';
import { useActionPanelControls } from '../frame/action-panel-host';
import { useEmailTranslations } from '../texts';

const screen = css({ display: 'flex', flex: 1, justifyContent: 'center', minHeight: 0, padding: '20px 24px' });
/**
 * The column template applies from one pixel above NARROW_WINDOW_WIDTH; up to that width the
 * container's own layout stands. The zero minimum of the first column lets long queue names shrink
 * instead of widening the grid.
 */
const columns = css({
  minWidth: 0,
  [`@media (min-width: ${NARROW_WINDOW_WIDTH + 1}px)`]: { gridTemplateColumns: 'minmax(0, 624px) 304px' },
});
/**
 * The zero minimum height lets the card become smaller than its rows, so that a long list scrolls
 * inside it.
 */
const listCard = css({ height: '100%', minHeight: 0, padding: '16px 8px', overflow: 'auto' });
/**
 * The negative offset draws the focus outline inside the row, where the scrolling card can't cut
 * it off.
 */
const option = css({
  height: 64,
  cursor: 'pointer',
  outlineOffset: -2,
  '&:hover:not(.selected)': { background: 'var(--bg-hovered)' },
  '& > svg': { color: 'var(--icon-main)' },
});
const avatar = css({
  display: 'grid',
  flex: 'none',
  placeItems: 'center',
  width: 40,
  height: 40,
  borderRadius: '50%',
  background: 'var(--gray-2)',
  color: 'var(--icon-default)',
});
const name = css({ fontWeight: 500 });

/**
 * Click and activation key share one handler. It stores the queue object itself, not its id, which
 * is what the comparisons by identity in EmailQueueList rely on.
 */
function EmailQueueItem({ queue, isSelected, tabIndex }: { queue: EmailQueue; isSelected: boolean; tabIndex: number }) {
  const { translations } = useEmailTranslations();
  const dispatch = useAppDispatch();
  const choose = () => dispatch(emailActions.setSelectedEmailQueue(queue));
  return (
    <div
      className={`strell-row ${option} ${isSelected ? 'selected' : ''}`}
      autotest-selector="email-queue-item"
      role="option"
      aria-selected={isSelected}
      tabIndex={tabIndex}
      onClick={choose}
      onKeyDown={onActivationKey(consuming(choose))}
    >
      <div className={avatar} autotest-selector="email-queue-item-avatar">
        <StrellIcon type="ic-user-group-24" />
      </div>
      <div className="strell-row__text" autotest-selector="email-queue-item-details">
        <ClippedText
          className={name}
          autotest-selector="email-queue-item-details-queue-name"
          whole={queue.queueName}
          maxWidth={600}
        />
        <span className="strell-muted" autotest-selector="email-queue-item-details-queue">
          {translations.Queue}
        </span>
      </div>
      {isSelected && <StrellIcon type="ic-checkmark-24" />}
    </div>
  );
}

function EmailQueueList() {
  const { translations } = useEmailTranslations();
  const { queues = [], selectedQueue } = useAppSelector(selectSendToQueue);
  const ref = useRef<HTMLDivElement>(null);
  const selector = '[role="option"]';
  const { focusedIndex, setFocusedIndex } = useRovingFocus({ ref, selector, orientation: 'vertical' });
  // The option that gets focus first and takes the tab stop back. The search is by identity: the
  // third queue gives 2, while a selected object that isn't in the current array gives -1, which
  // is raised to 0, the first row.
  const home = selectedQueue ? Math.max(0, queues.indexOf(selectedQueue)) : 0;
  // Moves the real focus and the roving index together, on mount and whenever another queue is
  // selected. Setting just one would leave the focused row without the tab stop. With an empty
  // list nothing is focused.
  useEffect(() => {
    ref.current?.querySelectorAll<HTMLElement>(selector)[home]?.focus();
    setFocusedIndex(home);
  }, [home, setFocusedIndex]);

  // When an option loses focus the tab stop goes back to home, so that tabbing into the list later
  // lands on the selected queue and not on the row last visited by arrow.
  return (
    <SectionPanel id="email-queue-list" className={listCard}>
      <div ref={ref} role="listbox" aria-label={translations.Queues} onBlur={() => setFocusedIndex(home)}>
        {queues.map((queue, index) => (
          <EmailQueueItem
            key={queue.queueId}
            queue={queue}
            isSelected={queue === selectedQueue}
            tabIndex={index === focusedIndex ? 0 : -1}
          />
        ))}
      </div>
    </SectionPanel>
  );
}

/**
 * The dropdown takes a list of option groups, hence the single group in data. Its ids are the
 * values of EmailPriority, so the cast in select only gives back the type that the dropdown
 * doesn't carry.
 */
function SendToQueuePriorityDropdown() {
  const { translations } = useEmailTranslations();
  const dispatch = useAppDispatch();
  const options = Object.values(EmailPriority).map((id) => ({ id, value: translations.SendToQueuePriorityValues[id] }));
  return (
    <SectionPanel id="priority-dropdown-container">
      <div className="strell-field">
        <span id="priority-dropdown-label" className="strell-label">
          {translations.SendToQueuePriorityLabel}
        </span>
        <ComboboxDropdown
          id="priority-dropdown"
          ariaLabelledby="priority-dropdown-label"
          data={[options]}
          selectedId={useAppSelector(selectSendToQueue).selectedPriority}
          select={({ id }) => dispatch(emailActions.setSelectedEmailPriority(id as EmailPriority))}
          positionOverride="absolute"
          isBottom={useWindowWidthBelow(NARROW_WINDOW_WIDTH)}
        />
      </div>
    </SectionPanel>
  );
}

function CancelButton() {
  const { translations } = useEmailTranslations();
  const dispatch = useAppDispatch();
  return (
    <StrellButton
      qaIdentifier="send-to-queue-email-cancel-button"
      type="secondary"
      size="narrow"
      text={translations.Cancel}
      onClick={() => dispatch(emailActions.cancelSendToQueueEmail())}
    />
  );
}

/**
 * Created once for the module, since useActionPanelControls runs its effect again for each new
 * element. Made inside the view, it would reset and refill the action panel on every render. The
 * button can be shared because it takes no props and reads what it needs itself.
 */
const controls = <CancelButton />;

export function SendToQueueEmailView() {
  useActionPanelControls(controls);
  return (
    <div id="send-to-queue-email" className={screen} data-skip-index={1}>
      <ResponsiveContentContainer className={columns}>
        <EmailQueueList />
        <SendToQueuePriorityDropdown />
      </ResponsiveContentContainer>
    </div>
  );
}
