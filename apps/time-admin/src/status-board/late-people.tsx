import './late-people.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useText } from '@vandrel/framework/locale';
import type { StatusBoardPerson } from '@vandrel/time/operations';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact } from 'es-toolkit';
import { useEffect, useState } from 'react';
import { statuses } from './codes';
import type { Key } from './texts/en';
import type { DueTimes } from './who-is-in';

interface LatePeopleProps {
  count: number;
  /** The first of these employees. `count` is the number of all. */
  people: readonly StatusBoardPerson[];
  /** The times at which they should have started. */
  due: Promise<DueTimes>;
  /** Called when the user wants to see all of them. */
  onOpen(): void;
  /** If it is missing, the names aren't links. */
  onOpenPerson?(person: StatusBoardPerson): void;
}

/** Lists employees who should be at work but aren't. */
export function LatePeople({ count, people, due, onOpen, onOpenPerson }: LatePeopleProps) {
  const text = useText<Key>();
  const [times, setTimes] = useState<DueTimes>();
  useEffect(() => {
    let isShown = true;
    void due.then((loadedTimes) => {
      if (isShown) setTimes(loadedTimes);
    });
    return () => {
      isShown = false;
    };
  }, [due]);
  if (count === 0)
    return <p className="time-late">{text('vandrel.app.time.admin.statusBoard.nobodyLate')}</p>;
  return (
    <div className="time-late">
      <ZrtButton
        data-variant="inline"
        onClick={onOpen}
      >{`${text(statuses.absent.text)}: ${count}`}</ZrtButton>
      <ul className="time-late-people" aria-label={text(statuses.absent.text)}>
        {people.map((person) => {
          const name = standardFormatName(person.FirstName, person.LastName);
          const dueTime = times?.get(person.UserID);
          const details = [
            person.EmpIdentifier,
            dueTime && text('vandrel.app.time.admin.statusBoard.due', dueTime),
          ];
          return (
            <li key={person.UserID}>
              {onOpenPerson ? (
                <ZrtButton data-variant="inline" onClick={() => onOpenPerson(person)}>
                  {name}
                </ZrtButton>
              ) : (
                name
              )}
              <small>{compact(details).join(' · ')}</small>
            </li>
          );
        })}
      </ul>
      {count > people.length && <p>{text('vandrel.app.time.admin.more', count - people.length)}</p>}
    </div>
  );
}
