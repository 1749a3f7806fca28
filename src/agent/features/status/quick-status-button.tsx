/*
 * Renders one button for two opposite status changes: the caller says which one is on offer and
 * carries it out on a click. The label and the look follow that choice, and a connection error in
 * the store disables the button.
 */
import { css } from '@emotion/css';
import { useEffect, useRef } from 'react';
import { selectIsConnectionError, useAppSelector } from '../../state';
import { offerFocus, SmallButton, useLocalizedStrings } from '../../ui';
import { quickStatusStrings } from './quick-status-button.strings';

interface QuickStatusSwitchButtonProps {
  /**
   * The click handler gets no argument, so the caller must keep it in step with this flag.
   */
  goOnBreak: boolean;
  onClick: () => void;
  /** The button takes the focus at each change of it. */
  activeTab?: string;
}

const button = css({ flex: '0 1 auto', minWidth: 0, maxWidth: 450 });

export function QuickStatusSwitchButton({ goOnBreak, onClick, activeTab }: QuickStatusSwitchButtonProps) {
  const { strings } = useLocalizedStrings(quickStatusStrings);
  const isConnectionError = useAppSelector(selectIsConnectionError);
  const ref = useRef<HTMLButtonElement>(null);

  // This runs after the first render too. A change of goOnBreak alone leaves the focus where it
  // is.
  useEffect(() => offerFocus(ref.current), [activeTab]);

  return (
    <SmallButton
      ref={ref}
      id="quick-switch"
      className={button}
      active={false}
      secondary={goOnBreak}
      disabled={isConnectionError}
      onClick={onClick}
    >
      {goOnBreak ? strings.goOnBreak : strings.goAvailable}
    </SmallButton>
  );
}
