/*
 * Offers, beside an interaction's close button, the statuses to go to once it is closed. The
 * built-in and custom entries pass the chosen status to setStatusAndSaveState, and the caller does
 * the closing. The side on which the list opens is measured from the container, when the panel
 * shows and when the window is resized.
 */
import { type CSSProperties, type RefObject, useCallback, useEffect, useState } from 'react';
import { SELECTABLE_STATUSES, type StatusOption } from '../../model';
import { selectCustomStatusList, useAppSelector } from '../../state';
import { AriaRole, ComboboxDropdown, useLocalizedStrings } from '../../ui';
import { interactionStatusSwitcherStrings } from './interaction-status-switcher.strings';
import { menuIdOf, toMenuItem } from './status-menu';

interface InteractionStatusSwitcherProps {
  setStatusAndSaveState: (entry: StatusOption) => void;
  canSwitch: boolean;
  selected?: StatusOption;
  interactionTitle?: string;
  forceShowOptions?: boolean;
  /**
   * Goes on to ComboboxDropdown untouched with the other rest props. They are spread first, so the
   * props set explicitly below win.
   */
  positionOverride?: CSSProperties['position'];
  isLastInGroup?: boolean;
  /** Holds the close button and this menu; decides the side to which the list opens. */
  container?: RefObject<HTMLElement | null>;
  onToggle?: (open: boolean) => void;
}

const listWidth = 300;
const pageMargin = 24;

/** The menu beside an interaction's close button: close it, and go to the chosen status. */
export function InteractionStatusSwitcher({
  setStatusAndSaveState,
  canSwitch,
  selected,
  interactionTitle,
  forceShowOptions,
  container,
  ...dropdown
}: InteractionStatusSwitcherProps) {
  const { strings } = useLocalizedStrings(interactionStatusSwitcherStrings);
  const customStatuses = useAppSelector(selectCustomStatusList);
  const [side, setSide] = useState<'left' | 'right'>('right');

  // Kept stable by useCallback, so that the effect below removes the same listener that it added
  // and doesn't subscribe again on each render.
  const chooseSide = useCallback(() => {
    const box = container?.current?.getBoundingClientRect();
    // In the desktop, the page begins beside the navigation.
    const pageLeft = container?.current?.closest('main')?.getBoundingClientRect().left ?? 0;
    // Fixed at its right edge, the list grows to the left, so the room counts from the page's left
    // edge to the container's right end. A container ending at 700 in a page that begins at 200
    // leaves 700 - 200 - 24 = 476, more than 300, so 'right'. Without a container the side stays
    // at its initial 'right'.
    if (box) setSide(box.left + box.width - pageLeft - pageMargin > listWidth ? 'right' : 'left');
  }, [container]);

  useEffect(() => {
    addEventListener('resize', chooseSide);
    return () => removeEventListener('resize', chooseSide);
  }, [chooseSide]);

  const { Available, AcceptInternalCalls, BusyOnBreak, NotSet } = strings;
  // Looked up by label, not by status, so a custom activity labelled like one of these keys is
  // translated too. A Map finds no inherited names, which a plain object would for a label such as
  // 'constructor'.
  const names = new Map(Object.entries({ Available, AcceptInternalCalls, BusyOnBreak, NotSet }));
  const item = (entry: StatusOption) => toMenuItem(entry, names.get(entry.label) ?? entry.label, setStatusAndSaveState);
  // Serves as the heading inside the list and as the list's accessible name.
  const title = interactionTitle || strings.closeInteraction;

  return (
    <ComboboxDropdown
      {...dropdown}
      id="status-switcher"
      data={[
        [{ id: 'interaction', value: title, nonSelectable: true }],
        SELECTABLE_STATUSES.map(item),
        customStatuses.map(item),
      ]}
      selectedId={selected && menuIdOf(selected)}
      canOpen={canSwitch}
      forceCloseOptions={!canSwitch}
      show={forceShowOptions}
      onShowDropPanel={chooseSide}
      optionsFloat={side}
      width={listWidth}
      hideSelectedValue
      hideSelectedIcon
      isBottom
      isSecondary
      role={AriaRole.Button}
      ariaHaspopup="menu"
      triggerAriaLabel={strings.showOtherActions}
      listAriaLabel={title}
    />
  );
}
