/*
 * Shows the picker for one person, for several people and with nobody to select. `One` and
 * `Several` hold the choice in their state, while the last state keeps none, as its list is empty.
 * All of them stand in a `Place`.
 */
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { useState } from 'react';
import type { Page } from '../page';
import { Place } from '../place';

const people: PickedPerson[] = [
  { id: '1', name: 'Marisol Alvarez', detail: 'Kitchen' },
  { id: '2', name: 'Cole Bennett', detail: 'Office' },
  { id: '3', name: 'Anika Chowdhury', detail: 'Counter' },
];
/**
 * Defined once outside the components, so they pass the same function on each render.
 */
const load = async () => people;

function One() {
  // Starts with the second person, Cole Bennett.
  const [person, choose] = useState(people[1]!);
  return (
    <PersonPicker
      className="zrt-flex"
      label="Approver"
      load={load}
      value={person}
      onChange={choose}
    />
  );
}
function Several() {
  // Starts with the first two people. The type is wider than the slice, as the picker hands back a
  // readonly array.
  const [chosen, choose] = useState<readonly PickedPerson[]>(people.slice(0, 2));
  return (
    <PersonPicker
      className="zrt-flex"
      label="Team"
      load={load}
      multiple
      value={chosen}
      onChange={choose}
    />
  );
}

export const page: Page = {
  states: {
    One: () => (
      <Place>
        <One />
      </Place>
    ),
    Several: () => (
      <Place>
        <Several />
      </Place>
    ),
    'Nobody to select': () => (
      <Place>
        <PersonPicker
          label="Successor"
          load={async () => []}
          empty={<QelEmptyStateMessage title="You work here alone" />}
          onChange={() => undefined}
        />
      </Place>
    ),
  },
};
