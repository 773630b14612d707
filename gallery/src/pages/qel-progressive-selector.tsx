/*
 * Shows a selector that loads its options page by page, once with a launcher of its own and once
 * opened by a separate button. Both use `find` through `Pages`, which searches 5000 made-up people
 * and returns them in portions.
 */
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import { type Option, openSelector } from '@vandrel/framework/kit/selector';
import { type PageQuery, Pages } from '@vandrel/framework/pages';
import { useState } from 'react';
import type { Page } from '../page';

/**
 * Ids start at 0 but names at 1, so id 0 is `Person 1`.
 */
const people: Option[] = Array.from({ length: 5000 }, (_, id) => ({
  id,
  displayName: `Person ${id + 1}`,
}));

async function find({ skip, search }: PageQuery) {
  // An empty search matches everyone, since every string includes the empty one. The comparison
  // respects case.
  const found = people.filter(({ displayName }) => displayName!.includes(search));
  // At most 50 rows from `skip` on: without a search, 50 gives `Person 51` to `Person 100`.
  // `total` counts all matches, not only this portion.
  return { rows: found.slice(skip, skip + 50), total: found.length };
}

function People() {
  const pages = useController(() => new Pages(find));
  const [value, setValue] = useState<readonly Option[]>([]);
  return (
    <QelProgressiveSelector
      header="Employees"
      multiple
      pages={pages}
      value={value}
      onApply={setValue}
    />
  );
}

function OpenedFromElsewhere() {
  const pages = useController(() => new Pages(find));
  // Counts how often a choice was applied; the chosen person isn't kept.
  const [added, setAdded] = useState(0);
  // With `launcher` null the selector has no button of its own. `openSelector` finds it by its id,
  // so both strings must stay equal.
  return (
    <>
      <QelProgressiveSelector
        id="gallery-people"
        header="Employees"
        launcher={null}
        pages={pages}
        value={[]}
        onApply={() => setAdded(added + 1)}
      />
      <QelButton
        icon="cross-plus"
        text={`Add to ${added} employees`}
        onClick={() => openSelector('gallery-people')}
      />
    </>
  );
}

export const page: Page = {
  states: {
    'Several of five thousand': () => <People />,
    'Opened from elsewhere': () => <OpenedFromElsewhere />,
  },
};
