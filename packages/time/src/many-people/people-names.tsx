import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import type { ManyPerson } from './action';
import { nameOf } from './people-list';
import type { Key } from './texts/en';

/** The number of names that are shown at first. */
const few = 12;

/** A list of names. If it is long, a button shows the rest. */
export function PeopleNames({ people }: { people: readonly ManyPerson[] }) {
  const text = useText<Key>();
  const [hasAll, setHasAll] = useState(false);
  const shown = hasAll || people.length <= few + 1 ? people : people.slice(0, few);
  return (
    <ul className="many-names">
      {shown.map((person) => (
        <li key={person.UserID}>{nameOf(person)}</li>
      ))}
      {shown.length < people.length && (
        <li>
          <QelButton
            kind="tertiary"
            size="small"
            text={text('vandrel.app.time.many.others', people.length - shown.length)}
            onClick={() => setHasAll(true)}
          />
        </li>
      )}
    </ul>
  );
}
