import './late-people.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useText } from '@vandrel/framework/locale';
import type { PersonOnBoard } from '@vandrel/time/operations';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact } from 'es-toolkit';
import { statuses } from './codes';
import type { Key } from './texts/en';
import type { LatePerson } from './who-is-in';

interface LatePeopleProps {
  count: number;
  /** The first of them. */
  people: readonly LatePerson[];
  /** Shows all of them. */
  onOpen(): void;
  /** Left out, a name leads nowhere. */
  onOpenPerson?(person: PersonOnBoard): void;
}

/** Who should be at work, and isn't. */
export function LatePeople({ count, people, onOpen, onOpenPerson }: LatePeopleProps) {
  const text = useText<Key>();
  if (count === 0) return <p className="time-late">{text('vandrel.app.time.admin.statusBoard.nobodyLate')}</p>;
  return (
    <div className="time-late">
      <ZrtButton data-variant="inline" onClick={onOpen}>{`${text(statuses.absent.text)}: ${count}`}</ZrtButton>
      <ul className="time-late-people" aria-label={text(statuses.absent.text)}>
        {people.map(({ person, due }) => {
          const name = standardFormatName(person.FirstName, undefined, person.LastName);
          return (
            <li key={person.UserID}>
              {onOpenPerson ? (
                <ZrtButton data-variant="inline" onClick={() => onOpenPerson(person)}>
                  {name}
                </ZrtButton>
              ) : (
                name
              )}
              <small>{compact([person.EmpIdentifier, due && text('vandrel.app.time.admin.statusBoard.due', due)]).join(' · ')}</small>
            </li>
          );
        })}
      </ul>
      {count > people.length && <p>{text('vandrel.app.time.admin.more', count - people.length)}</p>}
    </div>
  );
}
