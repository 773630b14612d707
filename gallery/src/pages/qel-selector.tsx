/*
 * Puts an option selector through its states, from a few options to five thousand, nested,
 * loading, empty and disabled. They share a wrapper that holds the applied choice and hands it
 * back as the value.
 */
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { type ComponentProps, useState } from 'react';
import type { Page } from '../page';

const types = ['Regular', 'Overtime', 'Vacation', 'Sick'].map((displayName, id) => ({
  id,
  displayName,
}));
const people = Array.from({ length: 5000 }, (_, id) => ({
  id,
  displayName: `Person ${id + 1}`,
  secondaryText: `Employee ${10_000 + id}`,
}));
/**
 * Child ids start with the index of the office: Counter is 0-1 in North and 1-1 in South, so equal
 * names stay apart.
 */
const offices: Option[] = ['North', 'South'].map((displayName, region) => ({
  id: displayName,
  displayName,
  children: ['Kitchen', 'Counter', 'Delivery'].map((name, id) => ({
    id: `${region}-${id}`,
    displayName: name,
  })),
}));

function Choice(props: Partial<ComponentProps<typeof QelOptionSelector>>) {
  const [value, setValue] = useState<readonly Option[]>(props.value ?? []);
  // The order counts: props can replace the header and options before the spread, but not the
  // value and onApply after it.
  return (
    <QelOptionSelector
      header="Pay type"
      options={types}
      {...props}
      value={value}
      onApply={setValue}
    />
  );
}

export const page: Page = {
  states: {
    'One of a few': () => <Choice value={types.slice(0, 1)} />,
    'Several of five thousand': () => <Choice header="Employees" multiple all options={people} />,
    'Nested options': () => <Choice header="Department" options={offices} />,
    Loading: () => <Choice loading options={[]} />,
    Empty: () => <Choice options={[]} />,
    Disabled: () => <Choice disabled />,
  },
};
