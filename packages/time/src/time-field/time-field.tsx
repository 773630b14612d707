import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { FigureInput, type FigureInputProps } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { useEffect, useRef, useState } from 'react';
import { type EnteredTime, is12Hour, isTime, timeForInput, timeIn } from '../clock/clock';
import type { TimePreference } from '../records/records';
import type { Key } from '../texts/en';

type Format = Pick<TimePreference, 'TimeFormatType'>;

interface TimeInputProps extends Omit<FigureInputProps, 'value' | 'onChange' | 'type'> {
  value: EnteredTime;
  /** Defines the format: "5:30 PM" or "17:30". Users can type either. */
  preference: Format | undefined;
  /**
   * A time that comes before this one. It decides whether "5:30" is in the morning or the
   * afternoon.
   */
  earlierTime?: EnteredTime;
  onChange(value: EnteredTime): void;
}

/** The input without label and error. For tables, which show errors themselves. */
export function TimeInput({
  value,
  preference,
  earlierTime = '',
  onChange,
  onBlur,
  ...input
}: TimeInputProps) {
  /** The typed text, until the user leaves the field. Then the formatted time is shown. */
  const [typedText, setTypedText] = useState<string>();
  /** The text that was typed last, and the time it was read as. */
  const lastTyped = useRef<{ text: string; time: EnteredTime }>(undefined);
  const parse = (text: string): EnteredTime => {
    const time = timeIn(text, is12Hour(preference) ? earlierTime : '') ?? text.trim();
    lastTyped.current = { text, time };
    return time;
  };
  // If `earlierTime` changes, the typed text may mean another time.
  useEffect(() => {
    if (!lastTyped.current || lastTyped.current.time !== value) return;
    const time = parse(lastTyped.current.text);
    if (time !== value) onChange(time);
  }, [earlierTime]);
  const change = (text: string) => {
    setTypedText(text);
    onChange(parse(text));
  };
  const formatted = isTime(value) ? timeForInput(`2000-01-01T${value}:00`, preference) : value;
  return (
    <FigureInput
      {...input}
      inputMode="text"
      value={typedText ?? formatted}
      onChange={({ target }) => change(target.value)}
      onBlur={(event) => {
        setTypedText(undefined);
        onBlur?.(event);
      }}
    />
  );
}

interface TimeFieldProps
  extends Omit<QelFieldProps, 'error' | 'value' | 'type' | 'rows' | 'children' | 'onChange'> {
  value: EnteredTime | undefined;
  preference: Format | undefined;
  earlierTime?: EnteredTime;
  /** True if another entry exists at this time. */
  overlaps?: boolean;
  /** An error for times that are outside some limits, as a key or a translated text. */
  fault?: string;
  disabled?: boolean;
  onChange(value: EnteredTime): void;
}

/**
 * A field for a time of day, inside a `QelForm`. `edit.field('start')` of an `EditDrawer` provides
 * name, value and `onChange`.
 */
export function TimeField({
  value = '',
  preference,
  earlierTime,
  overlaps,
  fault,
  disabled,
  onChange,
  ...field
}: TimeFieldProps) {
  const text = useText<Key>();
  const findError = (): string => {
    if (value === '') return text('app.time.shared.requiredField');
    if (!isTime(value)) return text('app.time.shared.useValidFormat');
    if (overlaps) return text('app.time.shared.thatTimeOverlapsPickAnother');
    return fault ?? '';
  };
  const error = findError();
  return (
    <QelField {...field} error={error}>
      {({ value: _value, onChange: _onChange, ...control }) => (
        // An empty field isn't marked here, as only `required` tells whether it is an error.
        <TimeInput
          {...control}
          isWrong={value !== '' && error !== ''}
          value={value}
          preference={preference}
          earlierTime={earlierTime}
          disabled={disabled}
          onChange={onChange}
        />
      )}
    </QelField>
  );
}
