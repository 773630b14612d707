import { QelButton } from '@vandrel/framework/kit/button';
import { type Option, openSelector, QelOptionSelector, QelProgressiveSelector } from '@vandrel/framework/kit/selector';
import { type ComponentProps, useState } from 'react';
import type { Page } from '../page';

const types = ['Regular', 'Overtime', 'Vacation', 'Sick'].map((displayName, id) => ({ id, displayName }));
const people = Array.from({ length: 5000 }, (_, id) => ({ id, displayName: `Person ${id + 1}`, secondaryText: `Employee ${10_000 + id}` }));
const offices: Option[] = ['North', 'South'].map((displayName, region) => ({
  id: displayName,
  displayName,
  children: ['Kitchen', 'Counter', 'Delivery'].map((name, id) => ({ id: `${region}-${id}`, displayName: name })),
}));

function Choice(props: Partial<ComponentProps<typeof QelOptionSelector>>) {
  const [value, setValue] = useState<readonly Option[]>(props.value ?? []);
  return <QelOptionSelector header="Pay type" options={types} {...props} value={value} onApply={setValue} />;
}

/** Fifty more at a time, as a server would send them. */
function People() {
  const [value, setValue] = useState<readonly Option[]>([]);
  const [found, setFound] = useState(people);
  const [count, setCount] = useState(50);
  return (
    <>
      <QelProgressiveSelector
        id="gallery-people"
        itemType="Employees"
        multiple
        launcher={null}
        options={found.slice(0, count)}
        value={value}
        selectAll={{ select: 'qel.core.selector.selectAll', deselect: 'qel.core.selector.deselectAll' }}
        hasMore={count < found.length}
        onLoadMore={() => setCount(count + 50)}
        search={{ onSearch: (text) => setFound(people.filter(({ displayName }) => displayName.includes(text))) }}
        onApply={setValue}
      />
      <QelButton
        icon="cross-plus"
        text={value.length > 0 ? `${value.length} employees` : 'Select employees'}
        onClick={() => openSelector('gallery-people')}
      />
    </>
  );
}

export const page: Page = {
  states: {
    'One of a few': () => <Choice value={types.slice(0, 1)} />,
    'Several of five thousand': () => <Choice header="Employees" multiple all options={people} />,
    'Below one another': () => <Choice header="Department" options={offices} />,
    'In pages, opened from elsewhere': () => <People />,
    Loading: () => <Choice loading options={[]} />,
    Empty: () => <Choice options={[]} />,
    Disabled: () => <Choice disabled />,
  },
};
