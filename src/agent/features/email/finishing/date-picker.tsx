/*
 * Shows a date in a read-only combobox field and lets the user change it in a floating calendar.
 * The field holds whether the popup is open, while the date itself belongs to the parent, which
 * gets each choice through setDate. The calendar is mounted only while the popup is open, so its
 * month and focused day start from the current value at each opening. Floating UI places the
 * popup, manages focus and notices presses outside; Escape and the arrow keys are handled here.
 */
import {
  autoUpdate,
  FloatingFocusManager,
  flip,
  offset,
  shift,
  useDismiss,
  useFloating,
  useInteractions,
} from '@floating-ui/react';
import { DateTime } from 'luxon';
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import { Calendar } from 'react-calendar';
import { StrellIcon } from '#kit/react/icon';
import { addToDate } from '../../../model';
import { consuming, formatDateByPreset, onOpenKey } from '../../../ui';
import { useEmailTranslations } from '../texts';
import * as styles from './date-picker.styles';

interface DatePickerProps {
  id: string;
  value: Date;
  minDate: Date;
  maxDate: Date;
  setDate(date: Date): void;
}

/**
 * The month grid has seven days to a row, so up and down move by a week. Other keys give
 * undefined, on which moveByArrow returns.
 */
const dayStepOf: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };

function DueDateCalendar({ value, minDate, maxDate, setDate }: Omit<DatePickerProps, 'id'>) {
  const { translations, language } = useEmailTranslations();
  const locale = language === 'en' ? 'en-US' : language;
  const element = useRef<HTMLDivElement>(null);
  // The month on show moves apart from the value: the previous and next buttons change it without
  // choosing a day.
  const [month, setMonth] = useState(value);
  const [focusedDay, setFocusedDay] = useState(value);

  // Runs on mount and after each arrow move. The tile is found by its exact timestamp, so value
  // has to be the start of a day, as the tiles are; a date with a time of day in it would match
  // none and nothing would get focus.
  useEffect(() => {
    const focus = () =>
      element.current?.querySelector(`[data-day="${focusedDay.getTime()}"]`)?.closest('button')?.focus();
    // The popup is placed only after this render.
    const timer = setTimeout(focus);
    return () => clearTimeout(timer);
  }, [focusedDay]);

  function moveByArrow(event: KeyboardEvent) {
    const days = dayStepOf[event.key];
    // Day tiles carry data-day inside their button. On the previous and next buttons nothing is
    // found, and the key keeps its default effect.
    const from = (event.target as Element).querySelector<HTMLElement>('[data-day]')?.dataset.day;
    if (!days || !from) return;
    event.preventDefault();
    const day = addToDate(new Date(Number(from)), { days });
    // A step out of the range is dropped, not cut to the nearest allowed day: three days before
    // maxDate, ArrowDown leaves the focus where it is.
    if (day < minDate || day > maxDate) return;
    // Both updates land in one render, so a day in another month has its tile by the time the
    // effect looks for it: ArrowDown on December 30 shows January and focuses the 6th.
    setMonth(day);
    setFocusedDay(day);
  }

  return (
    <div ref={element} onKeyDown={moveByArrow}>
      <Calendar
        {...{ locale, value, minDate, maxDate }}
        calendarType="iso8601"
        minDetail="month"
        showNeighboringMonth={false}
        activeStartDate={month}
        onActiveStartDateChange={({ activeStartDate }) => setMonth(activeStartDate ?? value)}
        onClickDay={setDate}
        prev2Label={null}
        next2Label={null}
        prevLabel={<StrellIcon type="ic-chevron-left-16" />}
        nextLabel={<StrellIcon type="ic-chevron-right-16" />}
        prevAriaLabel={translations.PreviousMonth}
        nextAriaLabel={translations.NextMonth}
        tileContent={({ date }) => (
          <span className="custom-tile" data-day={date.getTime()}>
            <span className="strell-sr-only">{`${date.toLocaleDateString(locale, { month: 'long' })} ${date.getDate()}`}</span>
            <span aria-hidden="true">{date.getDate()}</span>
          </span>
        )}
      />
    </div>
  );
}

export function DatePicker({ id, setDate, ...calendar }: DatePickerProps) {
  const { translations, language } = useEmailTranslations();
  const [isOpen, setIsOpen] = useState(false);
  const { refs, floatingStyles, context } = useFloating({
    open: isOpen,
    onOpenChange: setIsOpen,
    placement: 'bottom-start',
    middleware: [offset(4), flip({ fallbackPlacements: ['right'] }), shift({ padding: 8 })],
    whileElementsMounted: autoUpdate,
  });
  // Escape is switched off here because closeOnEscape takes it on the popup; a press outside still
  // closes through onOpenChange.
  const { getFloatingProps } = useInteractions([useDismiss(context, { escapeKey: false })]);
  // Spent, so that the dialog around the picker stays open.
  const closeOnEscape = (event: KeyboardEvent) => event.key === 'Escape' && consuming(() => setIsOpen(false))(event);

  return (
    <div id={id} className={styles.picker}>
      <label className="strell-field" id="date-picker-input">
        <span className="strell-label">{translations.DueDate}</span>
        <input
          ref={refs.setReference}
          id="suspend-datepicker-input"
          className="strell-input"
          data-qa={id}
          readOnly
          role="combobox"
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          aria-controls="suspend-datepicker-popup"
          placeholder={translations.SelectDate}
          value={formatDateByPreset(DateTime.fromJSDate(calendar.value), 'DAYS', 'LONG', language)}
          onClick={() => setIsOpen(!isOpen)}
          onKeyDown={onOpenKey(consuming(() => setIsOpen(true)))}
        />
        <StrellIcon type="ic-calendar-16" />
      </label>
      {isOpen && (
        <FloatingFocusManager context={context} initialFocus={-1}>
          <div
            ref={refs.setFloating}
            id="suspend-datepicker-popup"
            className={styles.popup}
            style={floatingStyles}
            data-qa="date-picker-calendar"
            role="dialog"
            aria-label={translations.PickADate}
            {...getFloatingProps({ onKeyDown: closeOnEscape })}
          >
            <DueDateCalendar
              {...calendar}
              setDate={(date) => {
                setDate(date);
                setIsOpen(false);
              }}
            />
          </div>
        </FloatingFocusManager>
      )}
    </div>
  );
}
