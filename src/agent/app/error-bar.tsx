/*
 * Shows the store's current error as a bar with a text and a close button. The error's code or
 * type is turned into a localized text, and closing dispatches an action that hides the error.
 * While the bar is shown it may hold the focus, which it hands back when it goes.
 */
import { css } from '@emotion/css';
import { useEffect, useEffectEvent, useRef } from 'react';
import { StrellIconButton } from '#kit/react/button';
import { StrellIcon } from '#kit/react/icon';
import {
  CLASSIFICATION_NOT_SAVED,
  type ErrorState,
  errorActions,
  STATUS_NOT_SAVED,
  selectError,
  useAppDispatch,
  useAppSelector,
} from '../state';
import { AriaLive, AriaRole, colours, offerFocus, useLocalizedStrings } from '../ui';
import { errorNotificationStrings } from './error-bar.strings';

/**
 * Taken from the English texts, so a key without a text there doesn't compile.
 */
type Texts = typeof errorNotificationStrings.en;

/**
 * Several codes can share a text. The search takes the first entry that holds the code, so a code
 * should stand in one entry only.
 */
const errorMessageKeysByCode: [key: keyof Texts, codes: string[]][] = [
  [
    'unexpectedError',
    ['FeatureNotAvailable', 'FeatureNotImplemented', 'NoOutgoingLineAvailable', 'ControlledCallTransferCancelled'],
  ],
  ['accessDenied', ['AccessDenied']],
  ['agentNotAvailable', ['AgentNotReady']],
  ['callerDisconnected', ['CallerHungUpOrInvalidCallId']],
  ['calleeDisconnected', ['CalleeHungUpOrInvalidCallId']],
  ['chatSessionIsNoLongerActive', ['SessionIsInvalid']],
  ['destinationDidNotAnswer', ['RingNoAnswer']],
  ['contactSupport', ['AniBlocked']],
  ['lineIsBusy', ['LineIsBusy', 'PhoneExtInUse']],
  ['networkError', ['OperationAborted', 'ServerIsNotAvailable']],
  ['terminalNotAvailable', ['TerminalNotAvailable']],
  ['agentDidNotAnswer', ['AgentRingNoAnswer']],
  ['timeOut', ['Timeout']],
  ['failedToPrepareCaller', ['FailPrepareCaller']],
  ['memberNotAdded', ['FailCompleteConference']],
  ['ivrInternalError', ['IVRInternalError']],
  ['classificationNotSaved', [CLASSIFICATION_NOT_SAVED]],
  ['statusNotSaved', [STATUS_NOT_SAVED]],
];

/**
 * A message goes before a type. 'PhoneExtInUse' finds the key 'lineIsBusy' and gives its text,
 * while an unlisted code is returned unchanged. A type is itself the key of a text, and with
 * neither the result is empty.
 */
function textOf({ message, type }: ErrorState, texts: Texts): string {
  if (!message) return type ? (texts[type] ?? type) : '';
  const key = errorMessageKeysByCode.find(([, codes]) => codes.includes(message))?.[0];
  return key ? texts[key] : message;
}

const bar = css({
  display: 'flex',
  flex: 'none',
  alignItems: 'center',
  gap: 8,
  padding: '4px 16px 4px 25px',
  background: colours.primary.error,
  color: colours.text.inverted,
  fontWeight: 600,
});
/**
 * Lets the text shrink beside the button and break anywhere, since an unlisted code can be long
 * and without spaces.
 */
const text = css({ flex: 1, minWidth: 0, overflowWrap: 'anywhere' });

const always = () => true;

/** Shows the one current error of the application. It must not take the focus from work that has nothing to do with it. */
export function ErrorBar({ mayTakeFocus = always }: { mayTakeFocus?: () => boolean }) {
  const { strings } = useLocalizedStrings(errorNotificationStrings);
  const error = useAppSelector(selectError);
  const dispatch = useAppDispatch();
  const closeButton = useRef<HTMLButtonElement>(null);
  const isShown = error.isInError && error.show;

  /** @returns What gives it back, unless the user has moved on. */
  const takeFocus = useEffectEvent(() => {
    if (!mayTakeFocus()) return;
    // Has to be read before the focus is offered, or it could be the close button itself.
    const focusedBefore = document.activeElement;
    offerFocus(closeButton.current);
    return () => {
      // Removing a focused button leaves the focus on the body. Any other element means that the
      // user is working there, so it is left alone.
      if (document.activeElement === document.body && focusedBefore instanceof HTMLElement) focusedBefore.focus();
    };
  });
  // Depends on the visibility alone, so an error that replaces another in an open bar doesn't ask
  // for the focus again. The function returned by takeFocus runs as the cleanup when the bar is
  // hidden or unmounted.
  useEffect(() => (isShown ? takeFocus() : undefined), [isShown]);

  if (!isShown) return null;
  return (
    <div id="error" className={bar}>
      <StrellIcon type="ic-error-alert-16" />
      <span id="error-message" className={text} role={AriaRole.Alert} aria-live={AriaLive.Assertive}>
        {textOf(error, strings)}
      </span>
      <StrellIconButton
        ref={closeButton}
        id="error-close"
        icon="ic-close-tiny-16"
        type="tertiary"
        style="inverted"
        ariaLabel={strings.closeToastButton}
        onClick={() => dispatch(errorActions.hideError())}
      />
    </div>
  );
}
