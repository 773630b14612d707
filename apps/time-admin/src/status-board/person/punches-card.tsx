import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { PersonDetails } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { groupBy, sortBy } from 'es-toolkit';
import type { Key } from '../texts/en';
import { punchLabel } from './punch-label';

interface CardProps {
  punches: NonNullable<PersonDetails['punches']>;
  preference: TimePreference;
}

export function PunchesCard({ punches, preference }: CardProps) {
  const text = useText<Key>();
  const dates = useDates();
  const punchesByDay = groupBy(sortBy(punches, ['dateTime']), ({ dateTime }) => dayIn(dateTime));
  return (
    <QelCard
      header="vandrel.app.time.admin.employeeDetails.punches"
      autoId="ADMIN_HUB.EE_DETAILS.PUNCHES_CARD.CARD"
    >
      {punches.length === 0 && <p>{text('vandrel.app.time.admin.employeeDetails.noPunches')}</p>}
      {Object.entries(punchesByDay).map(([day, punchesOfDay]) => (
        <div key={day} className="time-person-punches">
          <h3>{dates.day(day, 'weekday')}</h3>
          <ul className="time-person-day">
            {punchesOfDay.map((punch) => (
              <li key={`${punch.dateTime} ${punch.punchType}`}>
                {punchLabel(punch, preference, text)}
              </li>
            ))}
          </ul>
        </div>
      ))}
    </QelCard>
  );
}
