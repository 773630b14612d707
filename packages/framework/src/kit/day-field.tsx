import { type Day, dayOf } from '@vandrel/core/day';
import { parseISO } from 'date-fns';
import { QelDatePicker, type QelDatePickerProps } from './date-picker';

interface DayFieldProps extends Omit<QelDatePickerProps, 'value' | 'min' | 'max' | 'onChange'> {
  /** Empty or left out for none. */
  value?: Day;
  min?: Day;
  max?: Day;
  /** Empty for none, as it is while somebody types. */
  onChange(value: Day): void;
}

/** A `QelDatePicker` for a day that is the same wherever it is read. */
export const DayField = ({ value, min, max, onChange, ...field }: DayFieldProps) => (
  <QelDatePicker
    {...field}
    value={value ? parseISO(value) : null}
    min={min ? parseISO(min) : undefined}
    max={max ? parseISO(max) : undefined}
    onChange={(date) => onChange(date ? dayOf(date) : '')}
  />
);
