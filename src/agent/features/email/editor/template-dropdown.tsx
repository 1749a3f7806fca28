/*
 * Draws a button that opens a floating list of templates, and asks the store for the content of
 * the one chosen. One open state is shared by the button, the list and the floating library, which
 * places the list, closes it on Escape or a press outside, and moves the focus among the rows.
 * Choosing a row closes the list and dispatches its id; the content itself is inserted elsewhere.
 */
import {
  autoUpdate,
  FloatingFocusManager,
  flip,
  offset,
  useClick,
  useDismiss,
  useFloating,
  useInteractions,
  useListNavigation,
} from '@floating-ui/react';
import { type ComponentProps, type KeyboardEvent, useRef, useState } from 'react';
import type { EmailTemplate } from '../../../model';
import { emailActions, useAppDispatch } from '../../../state';
import { IconTextButton } from '../common/icon-text-button';
import * as styles from './editor.styles';

/**
 * Whatever is not id or templates goes to the button, whose text also labels the list. The id is
 * the stem of the others: 'attach-template' gives 'attach-template-button' and
 * 'attach-template-dropdown'.
 */
interface TemplateDropdownProps extends ComponentProps<typeof IconTextButton> {
  id: 'attach-template' | 'attach-signature';
  templates: EmailTemplate[];
}

/** Offers templates or signatures. The editor takes the focus once the chosen one is inserted. */
export function TemplateDropdown({ id, templates, ...button }: TemplateDropdownProps) {
  const dispatch = useAppDispatch();
  const [isOpen, setIsOpen] = useState(false);
  // While this is null the row at index 0 holds the Tab stop, so the list can be entered before
  // any row was active.
  const [activeIndex, setActiveIndex] = useState<number | null>(null);
  // The list navigation finds the element to focus here by index, so the slots have to follow the
  // order of the rows.
  const listRef = useRef<(HTMLElement | null)[]>([]);
  // The list opens 4 px below the button, aligned with its start, and flips above it where room is
  // short. The place is computed anew on scrolling and resizing while the list is mounted.
  const { refs, floatingStyles, context } = useFloating({
    open: isOpen,
    onOpenChange: setIsOpen,
    placement: 'bottom-start',
    strategy: 'fixed',
    middleware: [offset(4), flip()],
    whileElementsMounted: autoUpdate,
  });
  const { getReferenceProps, getFloatingProps, getItemProps } = useInteractions([
    useClick(context),
    useDismiss(context),
    useListNavigation(context, { listRef, activeIndex, onNavigate: setActiveIndex, loop: true }),
  ]);

  function insert(template: EmailTemplate) {
    setIsOpen(false);
    // The editor compares template ids as strings too; a numeric 7 would go out as '7'.
    dispatch(emailActions.templateContentRequested(String(template.id)));
  }

  /** The focus is back on the button before the key moves it on. */
  const closeBeforeTab = ({ key }: KeyboardEvent) => key === 'Tab' && setIsOpen(false);

  return (
    <div id={id}>
      <IconTextButton
        {...button}
        {...getReferenceProps()}
        ref={refs.setReference}
        qaIdentifier={`${id}-button`}
        active={isOpen}
        disableTooltip={isOpen}
        aria-haspopup="listbox"
        aria-expanded={isOpen}
        aria-controls={isOpen ? `${id}-dropdown` : undefined}
      />
      {isOpen && (
        <FloatingFocusManager context={context} modal={false}>
          <div
            ref={refs.setFloating}
            id={`${id}-dropdown`}
            data-qa={`${id}-dropdown`}
            className={styles.templates}
            style={floatingStyles}
            role="listbox"
            aria-label={button.text}
            {...getFloatingProps({ onKeyDown: closeBeforeTab })}
          >
            {templates.map((template, index) => (
              <button
                key={template.id}
                ref={(element) => {
                  // React passes null when the row goes away, which empties its slot.
                  listRef.current[index] = element;
                }}
                type="button"
                className="strell-row"
                role="option"
                aria-selected={false}
                tabIndex={index === (activeIndex ?? 0) ? 0 : -1}
                {...getItemProps({ onClick: () => insert(template) })}
              >
                <span className="strell-truncate">{template.name}</span>
              </button>
            ))}
          </div>
        </FloatingFocusManager>
      )}
    </div>
  );
}
