/*
 * Shows a flyout with filters, one with a few commands and one that is disabled. In the first,
 * `chosen` holds the selected categories: the selector inside the flyout and the reset button both
 * write it, and the label of the launcher counts it.
 */
import { QelButton } from '@vandrel/framework/kit/button';
import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useState } from 'react';
import type { Page } from '../page';

/**
 * The index becomes the id, so `Benefits` is 0 and `Tax forms` is 2. Reordering the names changes
 * the ids.
 */
const categories = ['Benefits', 'Policies', 'Tax forms'].map((displayName, id) => ({
  id,
  displayName,
}));

function Filters() {
  // Starts with all categories, so the launcher reads `3 selected`; after a reset it reads `0
  // selected`.
  const [chosen, setChosen] = useState(categories);
  // Reset sets `keepOpen` so that the user sees the result before applying it. The check boxes are
  // uncontrolled, so the browser holds their state and `chosen` knows nothing of them. The cast in
  // `onApply` is sound because the selector is given `categories` as its options.
  return (
    <QelFlyout
      launcher={<QelButton icon="button-filter" text="Filter" />}
      header="Filter documents"
      footer={
        <>
          <QelButton kind="tertiary" text="Reset" keepOpen onClick={() => setChosen([])} />
          <QelButton kind="primary" text="qel.core.label.apply" />
        </>
      }
    >
      <label>
        <input type="checkbox" /> Show expired documents
      </label>
      <QelFlyoutRow
        text="Status"
        value="3 selected"
        submenu={
          <>
            {['Active', 'Upcoming', 'Ended'].map((status) => (
              <label key={status}>
                <input type="checkbox" defaultChecked /> {status}
              </label>
            ))}
            <QelButton kind="primary" text="qel.core.label.select" />
          </>
        }
      />
      <QelFlyoutRow text="Category">
        <QelOptionSelector
          header="Category"
          multiple
          launcher={<QelButton kind="tertiary" text={`${chosen.length} selected`} />}
          options={categories}
          value={chosen}
          onApply={(selection) => setChosen(selection as typeof categories)}
        />
      </QelFlyoutRow>
    </QelFlyout>
  );
}

export const page: Page = {
  states: {
    Filters: () => <Filters />,
    'A few commands': () => (
      <QelFlyout launcher="More">
        <QelFlyoutRow text="Share" onClick={() => undefined} />
        <QelFlyoutRow text="Move to a folder" onClick={() => undefined} />
      </QelFlyout>
    ),
    // A plain text serves as launcher here, as in the state above, instead of a button.
    Disabled: () => (
      <QelFlyout launcher="Filter" disabled>
        Nothing
      </QelFlyout>
    ),
  },
};
