/*
 * Shows a list that the user can reorder by dragging or with buttons, and a fixed one. The names
 * live in the component's state, and each move or removal puts a new array there, which renders
 * the list again.
 */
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
  const remove = {
    label: (name: string) => `Remove ${name}`,
    // Names double as ids, so they have to differ: removing one drops each entry with an equal
    // name.
    take: (removed: string) => setNames(names.filter((name) => name !== removed)),
  };
  return (
    <QelReorderableList
      label="Columns"
      items={names}
      idOf={(name) => name}
      nameOf={(name) => name}
      isFixed={isFixed}
      hasButtons={hasButtons}
      onMove={(from, to) => setNames(moved(names, from, to))}
      remove={isFixed ? undefined : remove}
    />
  );
}

export const page: Page = {
  states: {
    'With drag and drop': () => <Columns />,
    'With buttons': () => <Columns hasButtons />,
    Fixed: () => <Columns isFixed />,
  },
};
