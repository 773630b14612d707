import { useDates } from '@vandrel/framework/kit/dates';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { hoursInputMode } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { TimeField } from '@vandrel/time/time-field';
import { dayOffDurationIn } from '@vandrel/time/time-off';
import type { Key } from '../texts/en';
import { type EnteredDays, hoursFault, type ScheduledDay } from './reckoning';

const idPrefix = 'vandrel.app.time.admin.timeOff';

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
  const hasHours = days.some((one) => dayOffDurationIn(one.hours) !== 0);
  return (
    <div className="days-off-days sr-labels">
      <div className="days-off-days-head" aria-hidden="true">
        <span>{text(`${idPrefix}.day`)}</span>
        <span>{text(`${idPrefix}.hoursPerDay`)}</span>
        {!hasUsualStart && <span>{text(`${idPrefix}.begins`)}</span>}
      </div>
      {days.map((one) => {
        const written = dates.day(one.day, 'shortWeekday');
        return (
          <div key={one.day}>
            <span>
              {written}
              {one.holiday && <small>{one.holiday}</small>}
            </span>
            <QelFigureField
              name={`hours.${one.day}`}
              label={text(`${idPrefix}.hoursOn`, written)}
              value={one.hours}
              read={(typed) => (hasHours ? dayOffDurationIn(typed, preference) : undefined)}
              inputMode={hoursInputMode(preference)}
              required
              error={`${idPrefix}.hoursFault.${hoursFault(one.hours) ?? 'missing'}` satisfies Key}
              onChange={(typed) => onChange({ hours: { ...hours, [one.day]: typed } })}
            />
            {!hasUsualStart && dayOffDurationIn(one.hours) !== 0 && (
              <TimeField
                name={`start.${one.day}`}
                label={text(`${idPrefix}.beginsOn`, written)}
                value={one.start}
                preference={preference}
                required
                onChange={(typed) => onChange({ starts: { ...starts, [one.day]: typed } })}
              />
            )}
          </div>
        );
      })}
    </div>
  );
}
