/*
 * Joins two controls into one split button: the main part releases with no status given, and the
 * switcher beside it offers a menu of statuses. Both end in the same setStatusAndSaveState
 * callback and are disabled together. The tooltip is active just while they are disabled, to give
 * the reason.
 */
import { css } from '@emotion/css';
import { useRef } from 'react';
import { StrellButton } from '#kit/react/button';
import { StrellTooltip } from '#kit/react/tooltip';
import type { StatusOption } from '../../model';
import { InteractionStatusSwitcher } from './interaction-status-switcher';

interface ReleaseButtonProps {
  id?: string;
  qaIdentifier?: string;
  selected?: StatusOption;
  text: string;
  /** Heads the menu of statuses. */
  interactionTitle?: string;
  disabled?: boolean;
  /** Says why it is disabled. */
  tooltip?: string;
  /** Without a status, the agent goes Available. */
  setStatusAndSaveState(status?: StatusOption): void;
}

const split = css({ display: 'flex', gap: 2 });
/**
 * The doubled && raises the specificity, so that the squared right corners win over the button's
 * own single-class style wherever that stands in the style sheet.
 */
const main = css({ '&&': { borderTopRightRadius: 0, borderBottomRightRadius: 0 } });

/** Ends an interaction, and sets the status for what comes next. */
export function ReleaseButton({
  id,
  qaIdentifier = 'release-button',
  text,
  disabled,
  tooltip,
  ...menu
}: ReleaseButtonProps) {
  // The switcher gets the wrapper of both parts as its container, not just its own half.
  const container = useRef<HTMLDivElement>(null);
  return (
    <StrellTooltip content={tooltip} disableTooltip={!disabled}>
      <div id={id} ref={container} className={split}>
        <StrellButton
          qaIdentifier={qaIdentifier}
          className={main}
          text={text}
          disabled={disabled}
          onClick={() => menu.setStatusAndSaveState()}
        />
        <InteractionStatusSwitcher
          {...menu}
          canSwitch={!disabled}
          positionOverride="absolute"
          isLastInGroup
          container={container}
        />
      </div>
    </StrellTooltip>
  );
}
