/*
 * Shows a group of three pickers, with and without a first choice. The wrapper holds the chosen
 * value, which stays undefined until a choice is made if none was given.
 */
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useState } from 'react';
import type { Page } from '../page';

const options = [
  {
    value: 'custom',
    header: 'Custom',
    description: 'Once, every month, quarter or year, from a day that you choose.',
    icon: 'quon-i-time-calendar-01',
  },
  {
    value: 'anniversary',
    header: 'Anniversary',
    description: 'Around each person’s hire date.',
    icon: 'quon-i-shape-starshining-01',
  },
  {
    value: 'newhire',
    header: 'New hire',
    description: 'A number of days after the first one.',
    icon: 'quon-i-people-people-01',
  },
];

function Group({ name, chosen }: { name: string; chosen?: string }) {
  const [value, setValue] = useState(chosen);
  return (
    <QelVisualPickerGroup
      name={name}
      label="Type of review"
      value={value}
      options={options}
      onChange={setValue}
    />
  );
}

export const page: Page = {
  states: {
    'Nothing chosen yet': () => <Group name="first" />,
    // The choice is given as the value of an option, here the second one, not as its header. Each
    // state passes its own name, which keeps the two groups distinct.
    Chosen: () => <Group name="second" chosen="anniversary" />,
  },
};
