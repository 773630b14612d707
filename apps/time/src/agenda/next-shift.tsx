import './agenda.css';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { dayIn, displayTimes } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { useNearDayNames } from './near-days';
import type { Key } from './texts/en';
import type { Upcoming, UpcomingWeek } from './upcoming';

/** Shows the current and the next shift below the time clock. */
export const NextShift = observer(function NextShift({
  upcoming: { week },
}: {
  upcoming: Upcoming;
}) {
  return week.value && <CurrentAndNextShift week={week.value} />;
});

function CurrentAndNextShift({ week: { events, now, preference } }: { week: UpcomingWeek }) {
  const text = useText<Key>();
  const dates = useDates();
  const nearDayNames = useNearDayNames(now);
  const shifts = events.filter(({ kind }) => kind === 'shift');
  // A shift that has begun counts as current even if the employee hasn't clocked in. Employees who
  // are late still have to see it.
  const nearShifts = {
    current: shifts.find(({ start }) => start <= now),
    next: shifts.find(({ start }) => start > now),
  };
  return (['current', 'next'] as const).map((which) => {
    const shift = nearShifts[which];
    if (!shift) return null;
    const day = dayIn(shift.start);
    const dayName = nearDayNames[day] ?? dates.day(day, 'shortWeekday');
    return (
      <div key={which} className="next-shift" data-vndlautoid={`${which}Shift`}>
        <small>{text(`app.time.agenda.${which}`)}</small>
        <span>{`${dayName}, ${displayTimes(shift.start, shift.end, preference)}`}</span>
      </div>
    );
  });
}
