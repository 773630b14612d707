import { format, isSameDay, isValid, parseISO } from 'date-fns';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useId, useLayoutEffect, useRef, useState } from 'react';
import { afterPress } from '../forms/after-press';
import { Phrase } from '../messages/phrase';
import { type Key, useOwnText } from '../texts/texts';
import { dates } from './dates';
import { FieldFrame, useFieldFault } from './field';
import { type KitProps, outerProps } from './kit-props';

export interface QelDatePickerProps extends Omit<KitProps, 'children'> {
  /** A text key, or the text itself. Without it, a `<label>` around the picker has to name it. */
  label?: string;
  name?: string;
  value: Date | null;
  min?: Date;
  max?: Date;
  /** False if the user can only choose from the calendar, and not type a date. */
  typing?: boolean;
  required?: boolean;
  disabled?: boolean;
  /** The page's own error text. The picker itself reports invalid dates. */
  error?: string;
  /** Called with null if the field is empty, or if the date is incomplete or out of range. */
  onChange(value: Date | null): void;
}

export const QelDatePicker = observer(function QelDatePicker(props: QelDatePickerProps) {
  const {
    label,
    name,
    value,
    min,
    max,
    typing = true,
    required,
    disabled,
    error,
    onChange,
    ...outer
  } = props;
  const own = useOwnText();
  const { errorText } = useFieldFault(name ?? '', error);
  const id = useId();
  const input = useRef<HTMLInputElement>(null);
  const [problem, setProblem] = useState<{ text: Key; limit?: Date }>();
  const day = inputText(value);
  const range = { first: inputText(min ?? firstDay), last: inputText(max ?? lastDay) };
  const formerRange = useRef(range);

  // The input isn't touched while it already shows `value`. The user may be typing a date that is
  // still incomplete, for which `value` is null.
  useLayoutEffect(() => {
    if (!isSame(enteredDate(input.current!), value)) input.current!.value = day;
    if (day) setProblem(undefined);
  }, [day]);
  // The allowed range can depend on other dates in the form. When it changes, a valid date can
  // become invalid, and the other way round.
  useLayoutEffect(() => {
    if (isEqual(range, formerRange.current)) return;
    formerRange.current = range;
    if (!value) takeDate();
    if (value || problem) checkDate();
  }, [range.first, range.last]);

  const takeDate = () => {
    const date = enteredDate(input.current!);
    if (date) setProblem(undefined);
    if (!isSame(date, value)) onChange(date);
  };
  const checkDate = () => {
    const { badInput, valueMissing, rangeUnderflow, rangeOverflow } = input.current?.validity ?? {};
    if (badInput || valueMissing || (rangeUnderflow && !min))
      setProblem({ text: 'qel.core.date.unfinished' });
    else if (rangeUnderflow) setProblem({ text: 'qel.core.date.tooEarly', limit: min });
    else if (rangeOverflow) setProblem({ text: 'qel.core.date.tooLate', limit: max });
    else setProblem(undefined);
  };
  const openCalendar = () => {
    if (!typing && !disabled) input.current!.showPicker();
  };
  const press = (event: KeyboardEvent) => {
    if (typing || event.key === 'Tab' || event.ctrlKey || event.metaKey) return;
    event.preventDefault();
    if (['Enter', ' ', 'ArrowDown'].includes(event.key)) openCalendar();
    // The browser would delete only the day, month or year, and leave an incomplete date.
    if (['Delete', 'Backspace'].includes(event.key)) onChange(null);
  };

  const message = errorText ? (
    <Phrase text={errorText} />
  ) : (
    problem && own(problem.text, dates.day(problem.limit, 'long'))
  );
  return (
    <FieldFrame
      {...outerProps('qel-date-picker', outer)}
      id={id}
      label={label}
      labelAutoId={outer.autoId && `${outer.autoId}.label`}
      required={required}
      message={message}
    >
      <input
        ref={input}
        id={id}
        type="date"
        name={name}
        defaultValue={day}
        min={range.first}
        max={range.last}
        required={required}
        disabled={disabled}
        aria-invalid={Boolean(message)}
        aria-describedby={message ? `${id}-error` : undefined}
        onChange={takeDate}
        onBlur={() => afterPress(checkDate)}
        onInvalid={checkDate}
        onClick={openCalendar}
        onKeyDown={press}
      />
    </FieldFrame>
  );
});

/** Without a minimum, the browser accepts years with two or six digits. */
const firstDay = new Date(1000, 0, 1);
const lastDay = new Date(9999, 11, 31);

const inputText = (date: Date | null | undefined) =>
  date && isValid(date) ? format(date, 'yyyy-MM-dd') : '';

/**
 * Returns midnight of the entered day in local time, or null. A year that begins with zero is still
 * being typed.
 */
function enteredDate({ value, validity }: HTMLInputElement) {
  const isComplete = value !== '' && !value.startsWith('0');
  return isComplete && validity.valid ? parseISO(value) : null;
}

const isSame = (one: Date | null, other: Date | null) =>
  one && other ? isSameDay(one, other) : one === other;
