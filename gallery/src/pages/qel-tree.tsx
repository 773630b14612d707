/*
 * Shows a tree with nested shops, as search results, and with two thousand flat options. The
 * wrapper keeps the id of the option last opened and passes it back as the value.
 */
import type { Option } from '@vandrel/framework/kit/selector';
import { QelTree } from '@vandrel/framework/kit/tree';
import { range } from 'es-toolkit';
import { useState } from 'react';
import type { Page } from '../page';

/**
 * The shop is part of the id, as in Main Street Bakery, because both shops have departments of the
 * same names.
 */
const departments = (of: string) =>
  ['Bakery', 'Shop'].map((displayName) => ({ id: `${of} ${displayName}`, displayName }));
const shops: Option[] = ['Harbor Market', 'Main Street'].map((displayName) => ({
  id: displayName,
  displayName,
  children: departments(displayName),
}));
/**
 * The end of the range is exclusive, so the ids run from 1 to 2000.
 */
const many: Option[] = range(1, 2001).map((id) => ({ id, displayName: `Crew ${id}` }));

function Units({ options, isFound }: { options: readonly Option[]; isFound?: boolean }) {
  const [open, setOpen] = useState<Option['id']>();
  return (
    <QelTree
      label="All units"
      options={options}
      isFound={isFound}
      value={open}
      onOpen={({ id }) => setOpen(id)}
    />
  );
}

export const page: Page = {
  states: {
    Nested: () => <Units options={shops} />,
    'Search results': () => <Units options={shops} isFound />,
    Thousands: () => <Units options={many} />,
  },
};
