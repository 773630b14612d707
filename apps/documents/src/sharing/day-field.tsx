import { type Day, dayOf } from '@vandrel/core/day';
import { QelDatePicker, type QelDatePickerProps } from '@vandrel/framework/kit/date-picker';
import { parseISO } from 'date-fns';

interface DayFieldProps extends Omit<QelDatePickerProps, 'value' | 'min' | 'max' | 'onChange'> {
  value?: Day;
  min?: Day;
  max?: Day;
  onChange(day?: Day): void;
}

/** A day that is the same wherever it is read. */
export const DayField = ({ value, min, max, onChange, ...props }: DayFieldProps) => (
  <QelDatePicker
    {...props}
    value={value ? parseISO(value) : null}
    min={min ? parseISO(min) : undefined}
    max={max ? parseISO(max) : undefined}
    onChange={(date) => onChange(date ? dayOf(date) : undefined)}
  />
);
