import type { Day } from '@vandrel/core/day';
import { DayField as AnyDayField } from '@vandrel/framework/kit/day-field';
import type { ComponentProps } from 'react';

interface DayFieldProps extends Omit<ComponentProps<typeof AnyDayField>, 'onChange'> {
  onChange(day?: Day): void;
}

/** A day field that returns undefined when it is empty, as records leave out missing days. */
export const OptionalDayField = ({ onChange, ...props }: DayFieldProps) => (
  <AnyDayField {...props} onChange={(day) => onChange(day || undefined)} />
);
