import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { dayIn, displayDuration } from '@vandrel/time/clock';
import type { PersonDetails } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from '../texts/en';

interface CardProps {
  details: PersonDetails;
  preference: TimePreference;
}

export function WeekCard({ details: { days, WeeklySecs }, preference }: CardProps) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <QelCard header={text('vandrel.app.time.admin.employeeDetails.week')} autoId="ADMIN_HUB.EE_DETAILS.WEEK_CARD.CARD">
      <dl className="time-person-days">
        {days.map(({ date, seconds }) => (
          <div key={date}>
            <dt>{dates.day(dayIn(date), 'weekday')}</dt>
            <dd>{displayDuration(seconds, preference)}</dd>
          </div>
        ))}
        <div>
          <dt>{text('vandrel.app.time.admin.employeeDetails.total')}</dt>
          <dd>{displayDuration(WeeklySecs, preference)}</dd>
        </div>
      </dl>
    </QelCard>
  );
}
