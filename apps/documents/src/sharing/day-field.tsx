import { type Day, earliest } from '@vandrel/core/day';
import { DayField as AnyDayField } from '@vandrel/framework/kit/day-field';
import { type ComponentProps, useState } from 'react';

interface DayFieldProps extends Omit<ComponentProps<typeof AnyDayField>, 'onChange'> {
  onChange(day?: Day): void;
}

/** Records leave out a day that there isn’t. */
export const DayField = ({ onChange, ...props }: DayFieldProps) => (
  <AnyDayField {...props} onChange={(day) => onChange(day || undefined)} />
);

/** From when people see something: from a day that has passed, it would be at once. One that there was before may stay. */
export function VisibleFromField(props: Omit<DayFieldProps, 'min'>) {
  const [stored] = useState(props.value);
  return <DayField {...props} min={earliest(stored)} />;
}
