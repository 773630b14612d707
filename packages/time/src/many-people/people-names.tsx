import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import type { ManyPerson } from './action';
import { nameOf } from './people-list';
import type { Key } from './texts/en';

/** The number of names that are shown at first. */
const initialCount = 12;

/** A list of names. If it is long, a button shows the rest. */
export function PeopleNames({ people }: { people: readonly ManyPerson[] }) {
  const text = useText<Key>();
  const [isExpanded, setIsExpanded] = useState(false);
  // A button for a single name would need as much space as the name.
  const fitsAll = people.length <= initialCount + 1;
  const shownPeople = isExpanded || fitsAll ? people : people.slice(0, initialCount);
  return (
    <ul className="many-names">
      {shownPeople.map((person) => (
        <li key={person.UserID}>{nameOf(person)}</li>
      ))}
      {shownPeople.length < people.length && (
        <li>
          <QelButton
            kind="tertiary"
            size="small"
            text={text('vandrel.app.time.many.others', people.length - shownPeople.length)}
            onClick={() => setIsExpanded(true)}
          />
        </li>
      )}
    </ul>
  );
}
