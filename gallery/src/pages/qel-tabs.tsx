/*
 * Shows tabs for weeks: three, two with a mark and a button, and all twelve. The wrapper holds the
 * chosen id and finds the panel's text by it.
 */
import { QelButton } from '@vandrel/framework/kit/button';
import { type QelTab, QelTabs } from '@vandrel/framework/kit/tabs';
import { type ReactNode, useState } from 'react';
import type { Page } from '../page';

const weeks = Array.from({ length: 12 }, (_, index) => ({
  id: `${index + 1}`,
  text: `Week ${index + 1}`,
}));

function Tabs({ tabs, actions }: { tabs: readonly QelTab<string>[]; actions?: ReactNode }) {
  // The list needs at least one tab, as the first id is the initial value. The chosen id also has
  // to stay in the list, or the lookup below fails.
  const [value, choose] = useState(tabs[0]!.id);
  return (
    <QelTabs
      className="zrt-flex"
      label="Weeks"
      tabs={tabs}
      value={value}
      onChange={choose}
      actions={actions}
    >
      <p>{tabs.find(({ id }) => id === value)!.text}</p>
    </QelTabs>
  );
}

export const page: Page = {
  states: {
    Few: () => <Tabs tabs={weeks.slice(0, 3)} />,
    'With a mark and a button': () => (
      <Tabs
        tabs={weeks
          .slice(0, 2)
          .map((week, index) => ({ ...week, mark: index === 1 && <small>3 open</small> }))}
        actions={<QelButton kind="tertiary" size="small" icon="cross-plus" text="Add" />}
      />
    ),
    'More than fit': () => <Tabs tabs={weeks} />,
  },
};
