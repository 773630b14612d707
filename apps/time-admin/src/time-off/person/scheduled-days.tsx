import { useDates } from '@vandrel/framework/kit/dates';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { hoursInputMode } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { TimeField } from '@vandrel/time/time-field';
import { dayOffDurationIn } from '@vandrel/time/time-off';
import type { Key } from '../texts/en';
import { type EnteredDays, hoursFault, type ScheduledDay } from './scheduled-hours';

const textPrefix = 'vandrel.app.time.admin.timeOff';

interface ScheduledDaysProps {
  entered: Pick<EnteredDays, 'hours' | 'starts'>;
  days: readonly ScheduledDay[];
  preference: TimePreference;
  /**
   * True if each day begins at the employee's usual start of work. The start times are then hidden.
   */
  hasUsualStart?: boolean;
  onChange(fields: Partial<ScheduledDaysProps['entered']>): void;
}

export function ScheduledDays({
  entered: { hours, starts },
  days,
  preference,
  hasUsualStart = false,
  onChange,
}: ScheduledDaysProps) {
  const text = useText<Key>();
  const dates = useDates();
  const hasHours = days.some((scheduled) => dayOffDurationIn(scheduled.hours) !== 0);
  return (
    <div className="days-off-days sr-labels">
      <div className="days-off-days-head" aria-hidden="true">
        <span>{text(`${textPrefix}.day`)}</span>
        <span>{text(`${textPrefix}.hoursPerDay`)}</span>
        {!hasUsualStart && <span>{text(`${textPrefix}.begins`)}</span>}
      </div>
      {days.map((scheduled) => {
        const { day, holiday, start } = scheduled;
        const dayText = dates.day(day, 'shortWeekday');
        return (
          <div key={day}>
            <span>
              {dayText}
              {holiday && <small>{holiday}</small>}
            </span>
            <QelFigureField
              name={`hours.${day}`}
              label={text(`${textPrefix}.hoursOn`, dayText)}
              value={scheduled.hours}
              read={(typed) => (hasHours ? dayOffDurationIn(typed, preference) : undefined)}
              inputMode={hoursInputMode(preference)}
              required
              error={
                `${textPrefix}.hoursFault.${hoursFault(scheduled.hours) ?? 'missing'}` satisfies Key
              }
              onChange={(typed) => onChange({ hours: { ...hours, [day]: typed } })}
            />
            {!hasUsualStart && dayOffDurationIn(scheduled.hours) !== 0 && (
              <TimeField
                name={`start.${day}`}
                label={text(`${textPrefix}.beginsOn`, dayText)}
                value={start}
                preference={preference}
                required
                onChange={(typed) => onChange({ starts: { ...starts, [day]: typed } })}
              />
            )}
          </div>
        );
      })}
    </div>
  );
}
