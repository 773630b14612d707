/*
 * Shows the date picker with a date, required, without typing, within a range, with an error and
 * disabled. `Picker` holds the chosen date, and each state changes it only through extra props.
 */
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { type ComponentProps, useState } from 'react';
import type { Page } from '../page';

function Picker(props: Partial<ComponentProps<typeof QelDatePicker>>) {
  // Months count from zero, so 11 is December and this is December 30, 2026.
  const [value, setValue] = useState<Date | null>(new Date(2026, 11, 30));
  // `props` comes last so that a state can override any default, even `value`.
  return <QelDatePicker label="Check date" value={value} onChange={setValue} {...props} />;
}

export const page: Page = {
  states: {
    'A date': () => <Picker />,
    // The null replaces the date held in the state, which leaves the field empty.
    Required: () => <Picker required value={null} />,
    'From the calendar only': () => <Picker typing={false} />,
    'With a range': () => <Picker min={new Date(2026, 11, 1)} max={new Date(2026, 11, 31)} />,
    'With an error': () => <Picker error="The bank is closed on that day." />,
    Disabled: () => <Picker disabled />,
  },
};
