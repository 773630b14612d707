import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { dayIn, displayDuration, orNaN } from '@vandrel/time/clock';
import type { PersonDetails } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { sumBy } from 'es-toolkit';

interface CardProps {
  days: NonNullable<PersonDetails['days']>;
  preference: TimePreference;
}

export function WeekCard({ days, preference }: CardProps) {
  const dates = useDates();
  return (
    <QelCard
      header="vandrel.app.time.admin.employeeDetails.week"
      autoId="ADMIN_HUB.EE_DETAILS.WEEK_CARD.CARD"
    >
      <Facts align="end">
        {days.map(({ date, seconds }) => (
          <Fact key={date} label={dates.day(dayIn(date), 'weekday')}>
            {displayDuration(seconds, preference)}
          </Fact>
        ))}
        <Fact label="vandrel.app.time.admin.employeeDetails.total" isTotal>
          {displayDuration(
            sumBy(days, ({ seconds }) => orNaN(seconds)),
            preference,
          )}
        </Fact>
      </Facts>
    </QelCard>
  );
}
