/*
 * Draws the bar from one set of call values and turns presses into raised events. Apart from the
 * start of a hold timer it keeps no call state: a press changes nothing here until new values come
 * in. The mode decides the layout, with an answer button for a ringing call, and tools, steps and
 * a clock for an answered one. A value that was asked to change comes with a processing flag, and
 * the two together tell what is true at the moment.
 */
import { type MouseEvent, useLayoutEffect, useRef, useState } from 'react';
import { StrellButton, StrellIconButton } from '#kit/react/button';
import { StrellTooltip } from '#kit/react/tooltip';
import { takeSettledClicks } from '#kit/settled-clicks';
import type { CallBarValues, RaiseCallBarEvent } from '../../host';
import { CallMode, INCOMING_MODES } from '../../model';
import { formatClock, useStringTable } from '../../ui';
import { type BarButton, hasSecondParty, stepsOf, toolsOf } from './buttons';
import { type CallBarText, callBarStrings } from './call-bar.strings';
import * as styles from './call-bar.styles';
import { Party } from './party';

/** The agent's phone, where the embedder can work it. */
export interface Phone {
  answer(): void;
  /**
   * Takes the place of the endCall event while the call rings. Without a phone, that event is
   * raised for a ringing call too.
   */
  decline(): void;
}

interface CallBarProps {
  call: CallBarValues;
  raise: RaiseCallBarEvent;
  /**
   * Without it a ringing bar shows a hint to pick up in place of the answer button.
   */
  phone?: Phone;
}

/**
 * Modes that are missing here, such as Active, read as connected.
 */
const statusTexts: Partial<Record<CallMode, CallBarText>> = {
  [CallMode.Ringing]: 'ringing',
  [CallMode.IncomingCallback]: 'callback',
  [CallMode.IncomingScheduledCall]: 'scheduled',
  [CallMode.Dialing]: 'calling',
  [CallMode.OnConference]: 'conference',
  [CallMode.Ending]: 'ended',
};

/**
 * Stands outside the component so that it stays the same function between renders. A new one each
 * time would make React detach and attach the ref with every tick of the clock.
 */
const settle = (button: HTMLElement | null) => (button ? takeSettledClicks(button) : undefined);

function HoldTimer({ time }: { time: number }) {
  // Keeps the time of the first render, when the hold began to show. Mounted at 65, it shows 30
  // once the call's time is 95. It is unmounted when the hold ends, so the next hold counts from 0
  // again.
  const [heldAt] = useState(time);
  return <span aria-hidden> {formatClock(time - heldAt, undefined, true)}</span>;
}

/** Buttons come and go with the call's mode. The focus stays in the bar when the one that had it goes. */
function useKeptFocus() {
  const bar = useRef<HTMLElement>(null);
  // Read while rendering, when the old buttons are still in the document. After the commit a
  // removed button has already lost the focus to the body.
  const hadFocus = bar.current?.contains(document.activeElement);
  // Has no dependencies on purpose: any render may take away the focused button.
  useLayoutEffect(() => {
    // Focus that has moved to another element is left there. The bar can receive it because of its
    // tabIndex of -1.
    if (hadFocus && document.activeElement === document.body) bar.current?.focus();
  });
  return bar;
}

export function CallBar({ call, raise, phone }: CallBarProps) {
  const strings = useStringTable(callBarStrings, call.language);
  const bar = useKeptFocus();
  const { mode, caller, time, prospectiveParticipant } = call;
  // Stands below the hooks, which have to run in the same order in every render, even when nothing
  // is drawn.
  if (!mode || mode === CallMode.Ended) return null;

  const isRinging = INCOMING_MODES.includes(mode);
  // Covers the transfer and conference modes as well as a plain call. It lets the clock, tools,
  // steps and the badges for muting and recording appear.
  const isAnswered = !isRinging && mode !== CallMode.Dialing && mode !== CallMode.Ending;
  // Until the service has answered, whoever heard the agent still does.
  const isMuted = call.isMuted !== call.isMuteProcessing;
  // The flag turns when the switch is requested, so while it is processed the opposite still
  // holds. On hold and processing gives false: the second party is still connected.
  const isSecondWaiting = call.isSecondCallOnHold !== call.isHoldProcessing;
  // The agent talks to one party at a time, though no flag says so until the calls are switched.
  const isCallerWaiting = hasSecondParty(call) ? !isSecondWaiting : call.isOnHold !== call.isHoldProcessing;

  // With two parties on the line the same button ends both calls, and its text has to say so.
  const answeredEnding = hasSecondParty(call) ? 'endBoth' : 'end';
  const endingText = isRinging ? 'decline' : answeredEnding;

  // The timer stands outside the status role, or screen readers would announce every tick along
  // with the status.
  const status = (isOnHold: boolean, otherwise: CallBarText) => (
    <span className={isOnHold ? styles.held : undefined}>
      <span role="status">{strings[isOnHold ? 'onHold' : otherwise]}</span>
      {isOnHold && call.isCallHoldTimerEnabled && <HoldTimer time={time} />}
    </span>
  );

  // Not `disabled`, which would drop the focus. The second half of a double click may land on another button.
  const pressing = (press: BarButton['press']) => ({
    size: 'narrow' as const,
    'aria-disabled': !press,
    // The detail is 0 for a press from the keyboard, 1 for a single click and 2 for the second
    // click of a double one, so keyboard presses pass.
    onClick: (click: MouseEvent) => click.detail < 2 && press?.(),
  });
  // Used for the tools and steps only. Answering and ending go without it, so a call can still be
  // ended while offline.
  const whileOnline = (press: BarButton['press']) => pressing(call.isOffline ? undefined : press);

  return (
    <section ref={bar} className={styles.bar} aria-label={strings.title} data-ringing={isRinging} tabIndex={-1}>
      <div className={styles.parties}>
        <Party
          name={caller.name || caller.number || strings.unknownCaller}
          status={status(isAnswered && isCallerWaiting, statusTexts[mode] ?? 'connected')}
          details={hasSecondParty(call) ? [] : [caller.number, caller.queue]}
        />
        {hasSecondParty(call) && (
          <Party
            name={prospectiveParticipant?.name || call.secondCallerNumber || strings.unknownCaller}
            status={status(isSecondWaiting, call.isSecondCallAnswered ? 'connected' : 'calling')}
          />
        )}
        <span className={styles.badges}>
          {call.isOffline && <span className="strell-badge strell-badge_warning">{strings.offline}</span>}
          {isAnswered && isMuted && <span className="strell-badge">{strings.muted}</span>}
          {isAnswered && call.isRecording && (
            <span className="strell-badge strell-badge_dangerous">{strings.recording}</span>
          )}
        </span>
      </div>

      <div className={styles.controls}>
        {isAnswered && (
          <>
            <span className={styles.duration} role="timer">
              {/* The status timer counts from 1. */}
              {formatClock(Math.max(time - 1, 0), undefined, true)}
            </span>
            <div className={styles.tools}>
              {toolsOf(call, raise).map(({ text, icon, isOn, press }) => (
                <StrellTooltip key={text} content={strings[text]} placement="bottom">
                  <StrellIconButton
                    icon={icon}
                    type={isOn ? 'primary' : 'tertiary'}
                    style={isOn ? undefined : 'neutral'}
                    ariaLabel={strings[text]}
                    aria-pressed={isOn}
                    {...whileOnline(press)}
                  />
                </StrellTooltip>
              ))}
            </div>
            <div className={styles.steps}>
              {stepsOf(call, raise).map(({ text, press }) => (
                <StrellButton
                  key={text}
                  type={text === 'cancel' || text === 'endSecond' ? 'secondary' : 'primary'}
                  text={strings[text]}
                  {...whileOnline(press)}
                />
              ))}
            </div>
          </>
        )}
        {isRinging && !phone && <span className={styles.details}>{strings.pickUp}</span>}
        {isRinging && phone && (
          <StrellButton
            style="success"
            ref={settle}
            className={styles.mainButton}
            icon="ic-call-16"
            text={strings.answer}
            {...pressing(phone.answer)}
          />
        )}
        {mode !== CallMode.Ending && (
          <StrellButton
            style="dangerous"
            ref={isRinging ? settle : undefined}
            className={styles.mainButton}
            icon="ic-call-end-16"
            text={strings[endingText]}
            {...pressing(isRinging && phone ? phone.decline : () => raise('endCall'))}
          />
        )}
      </div>
    </section>
  );
}
