import { type Day, dayOf } from '@vandrel/core/day';
import { QelDatePicker, type QelDatePickerProps } from '@vandrel/framework/kit/date-picker';
import { parseISO } from 'date-fns';

interface DayFieldProps extends Omit<QelDatePickerProps, 'value' | 'min' | 'max' | 'onChange'> {
  /** Empty for none, as it is while somebody types. */
  value: Day;
  min?: Day;
  max?: Day;
  onChange(value: Day): void;
}

export const DayField = ({ value, min, max, onChange, ...field }: DayFieldProps) => (
  <QelDatePicker
    {...field}
    value={value ? parseISO(value) : null}
    min={min ? parseISO(min) : undefined}
    max={max ? parseISO(max) : undefined}
    onChange={(date) => onChange(date ? dayOf(date) : '')}
  />
);
