import { moved, QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { useState } from 'react';
import type { Page } from '../page';

function Columns({ isFixed = false, hasButtons = false }) {
  const [names, setNames] = useState([
    'Regular hours',
    'Overtime',
    'Holiday',
    'Mileage, reimbursed at the rate of the year in which it was driven',
  ]);
  return (
    <QelReorderableList
      label="Columns"
      items={names}
      idOf={(name) => name}
      nameOf={(name) => name}
      isFixed={isFixed}
      hasButtons={hasButtons}
      onMove={(from, to) => setNames(moved(names, from, to))}
      remove={
        isFixed
          ? undefined
          : {
              label: (name) => `Remove ${name}`,
              take: (gone) => setNames(names.filter((name) => name !== gone)),
            }
      }
    />
  );
}

export const page: Page = {
  states: {
    'To be arranged': () => <Columns />,
    'With buttons': () => <Columns hasButtons />,
    Fixed: () => <Columns isFixed />,
  },
};
