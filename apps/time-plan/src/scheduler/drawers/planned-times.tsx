import { addDays, type Day, daysBetween, today } from '@vandrel/core/day';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelCheck } from '@vandrel/framework/kit/field';
import { type EnteredTime, isTime } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import { endDayProposal, type ShiftTimes, shiftMinutesOf } from '@vandrel/time/segments';
import { TimeField } from '@vandrel/time/time-field';
import { useRef } from 'react';
import type { Key } from './texts/en';

export interface PlannedTimes {
  startDay: Day;
  start: EnteredTime;
  end: EnteredTime;
  /** The number of days between the first and the last day. */
  nights: number;
}

export const shiftTimesOf = ({ startDay, start, end, nights }: PlannedTimes): ShiftTimes => ({
  startDay,
  start,
  end,
  endDay: startDay && addDays(startDay, nights),
});
/** Without a day, today is used, so that the length is visible before the user chooses one. */
const onSomeDay = (times: PlannedTimes) => shiftTimesOf({ ...times, startDay: times.startDay || today() });
/** Returns the length in minutes. Undefined if the times are incomplete or in the wrong order. */
export const plannedMinutesOf = (times: PlannedTimes): number | undefined => shiftMinutesOf(onSomeDay(times));
/** Returns the suggested number of nights. `before` has the values with which the form opened. */
export function nightsProposal(times: PlannedTimes, before: PlannedTimes) {
  const { startDay } = onSomeDay(times);
  return { nights: daysBetween(startDay, endDayProposal(onSomeDay(times), onSomeDay(before)).endDay) };
}

interface PlannedTimesFieldsProps {
  times: PlannedTimes;
  preference: TimePreference;
  /** True if it can last several days. Otherwise it ends on the next day at the latest. */
  isLong?: boolean;
  onChange(times: Partial<PlannedTimes>): void;
}

const own = 'vandrel.app.time.admin.scheduler.drawer';

/** Has to be inside a `QelForm`. */
export function PlannedTimesFields({ times, preference, isLong = false, onChange }: PlannedTimesFieldsProps) {
  const { startDay, start, end, nights } = times;
  /** The last day, before the user chose that it ends on the first day. */
  const formerEnd = useRef<Day>(undefined);
  const goOn = (isOvernight: boolean) => {
    if (!isOvernight) formerEnd.current = startDay && addDays(startDay, nights);
    const former = isLong && startDay && formerEnd.current ? daysBetween(startDay, formerEnd.current) : 1;
    onChange({ nights: isOvernight ? Math.max(1, former) : 0 });
  };
  const isReversed = isTime(start) && isTime(end) && plannedMinutesOf(times) === undefined;
  return (
    <>
      <DayField name="startDay" label={`${own}.day`} value={startDay} required onChange={(day) => onChange({ startDay: day })} />
      <div className="planned-times">
        <TimeField
          name="start"
          label={`${own}.start`}
          value={start}
          preference={preference}
          required
          onChange={(time) => onChange({ start: time })}
        />
        <TimeField
          name="end"
          label={`${own}.end`}
          value={end}
          preference={preference}
          earlierTime={start}
          required
          fault={isReversed ? `${own}.reversed` : undefined}
          onChange={(time) => onChange({ end: time })}
        />
        <QelCheck name="isOvernight" label={`${own}.${isLong ? 'later' : 'overnight'}` satisfies Key} value={nights > 0} onChange={goOn} />
      </div>
      {isLong && nights > 0 && startDay && (
        <DayField
          name="endDay"
          label={`${own}.endDay`}
          value={addDays(startDay, nights)}
          min={addDays(startDay, 1)}
          required
          onChange={(day) => day && onChange({ nights: daysBetween(startDay, day) })}
        />
      )}
    </>
  );
}
