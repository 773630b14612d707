import { type Day, dayOf } from '@vandrel/core/day';
import { parseISO } from 'date-fns';
import { QelDatePicker, type QelDatePickerProps } from './date-picker';

interface DayFieldProps extends Omit<QelDatePickerProps, 'value' | 'min' | 'max' | 'onChange'> {
  /** An empty string or undefined if there is no day. */
  value?: Day;
  min?: Day;
  max?: Day;
  /** Called with an empty string if the field is empty or the date is incomplete. */
  onChange(value: Day): void;
}

/** A `QelDatePicker` for a calendar day, which is the same in every time zone. */
export const DayField = ({ value, min, max, onChange, ...field }: DayFieldProps) => (
  <QelDatePicker
    {...field}
    value={value ? parseISO(value) : null}
    min={min ? parseISO(min) : undefined}
    max={max ? parseISO(max) : undefined}
    onChange={(date) => onChange(date ? dayOf(date) : '')}
  />
);
