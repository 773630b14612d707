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
  /** Decides between "5:30 PM" and "17:30". Either can be typed. */
  preference: Format | undefined;
  /** A time that comes before it: decides whether "5:30" is one in the morning. */
  earlierTime?: EnteredTime;
  onChange(value: EnteredTime): void;
}

/** The control alone, for grids, which say themselves what is wrong. */
export function TimeInput({ value, preference, earlierTime = '', onChange, onBlur, ...input }: TimeInputProps) {
  const [typed, setTyped] = useState<string>();
  /** What was typed last, and the time that it was taken for: another `earlierTime` may make it another one. */
  const last = useRef<{ text: string; time: EnteredTime }>(undefined);
  const read = (text: string) => {
    const time = timeIn(text, is12Hour(preference) ? earlierTime : '') ?? text.trim();
    last.current = { text, time };
    return time;
  };
  useEffect(() => {
    const { text, time } = last.current ?? {};
    if (text === undefined || time !== value) return;
    const now = read(text);
    if (now !== value) onChange(now);
  }, [earlierTime]);
  const change = (text: string) => {
    setTyped(text);
    onChange(read(text));
  };
  return (
    <FigureInput
      {...input}
      inputMode="text"
      value={typed ?? (isTime(value) ? timeForInput(`2000-01-01T${value}:00`, preference) : value)}
      onChange={({ target }) => change(target.value)}
      onBlur={(event) => {
        setTyped(undefined);
        onBlur?.(event);
      }}
    />
  );
}

interface TimeFieldProps extends Omit<QelFieldProps, 'error' | 'value' | 'type' | 'rows' | 'children' | 'onChange'> {
  value: EnteredTime | undefined;
  preference: Format | undefined;
  earlierTime?: EnteredTime;
  /** Another one is there at that time. */
  overlaps?: boolean;
  /** For times that are only possible within limits: what is wrong with this one, as a key or a ready text. */
  fault?: string;
  disabled?: boolean;
  onChange(value: EnteredTime): void;
}

/** For a time of day, in a `QelForm`. `edit.field('start')` of an `EditDrawer` brings name, value and `onChange`. */
export function TimeField({ value = '', preference, earlierTime, overlaps, fault, disabled, onChange, ...field }: TimeFieldProps) {
  const text = useText<Key>();
  const found =
    (value === '' && text('app.time.shared.requiredField')) ||
    (!isTime(value) && text('app.time.shared.useValidFormat')) ||
    (overlaps && text('app.time.shared.thatTimeOverlapsPickAnother')) ||
    fault ||
    '';
  return (
    <QelField {...field} error={found}>
      {({ value: _value, onChange: _onChange, ...control }) => (
        // An empty one may be right: whether it is, follows from `required`.
        <TimeInput
          {...control}
          isWrong={value !== '' && found !== ''}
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
